/*
 * Runs tweens once a frame or once a physics step, and gives out the handles that set them up,
 * pause them and end them. A runner for each app owns the states. Starting a tween takes a state
 * from `resting` into `running`; once ended it stays there, skipped, until the next frame's Run
 * puts it back. Setters write straight into the state and do nothing when the handle has none.
 * Sequences are tweens too, and the transform tweens at the end are all built on StartTween.
 */
#include "engine/tween/Tween.h"

#include "engine/core/App.h"
#include "engine/core/Faults.h"
#include "engine/core/Loop.h"
#include "engine/core/Rotation.h"
#include "engine/core/Time.h"
#include "engine/core/Watched.h"
#include "engine/tween/TweenState.h"

#include <memory>

namespace engine {

/// Moves all tweens of an app, once a frame, and keeps the ended ones for reuse.
class TweenRunner : public Watched {
public:
    TweenRunner() {
        App::Current().GetLoop().onTweens.Add(this, &TweenRunner::Run);
        App::Current().GetLoop().onPhysics.Add(this, &TweenRunner::RunPhysicsStep);
    }
    ~TweenRunner() override {
        // Done here because the states still exist; the members are destroyed only after this
        // body.
        for (auto& state : all) state->waiters.CancelAll();
    }

    TweenState& Begin(TweenChange change, float seconds) {
        if (resting.empty()) {
            // Held by pointer, so that a state keeps its address when `all` grows; `running` and
            // `resting` point to it.
            all.push_back(std::make_unique<TweenState>());
            resting.push_back(all.back().get());
        }
        TweenState& state = *resting.back();
        resting.pop_back();
        state.Begin(std::move(change), seconds, Time::FrameCount());
        running.push_back(&state);
        return state;
    }

    template <class Matches>
    void End(TweenEnd how, Matches&& matches) {
        // Ending a tween may call back into code that starts others, which adds to `running`. An
        // index survives that where an iterator might not, and the count taken beforehand leaves
        // the new ones out. Nothing is removed here; that is left to Run. Parts of a sequence are
        // passed over even if they match.
        for (std::size_t i = 0, count = running.size(); i < count; ++i) {
            if (!running[i]->HasEnded() && !running[i]->IsPart() && matches(*running[i])) running[i]->End(how);
        }
    }

    // Tween's constructor is protected and this class is its friend, so the free function
    // StartTween gets its handles here.
    static Tween HandleTo(TweenState& state) { return Tween(state); }

private:
    void Run() {
        // Only now: an ended tween may still have been inside one of its own callbacks.
        std::erase_if(running, [this](TweenState* state) {
            if (!state->HasEnded()) return false;
            state->Forget();
            // From here on Begin may hand the state out for another tween.
            resting.push_back(state);
            return true;
        });
        AdvanceAll(false);
    }

    // Doesn't clear out ended tweens as Run does; Advance skips them until then.
    void RunPhysicsStep() { AdvanceAll(true); }

    void AdvanceAll(bool isPhysicsStep) {
        // Counted beforehand as in End: a tween that a callback starts now has to wait for the
        // next pass.
        for (std::size_t i = 0, count = running.size(); i < count; ++i) {
            if (running[i]->set.isOnPhysicsStep == isPhysicsStep) Advance(*running[i]);
        }
    }

    static void Advance(TweenState& state) {
        if (state.HasEnded() || state.IsPart() || state.set.isPaused) return;
        // On the physics step the time is always this fixed one, whatever `isUnscaled` says.
        double passed = Time::physicsStep;
        if (!state.set.isOnPhysicsStep) {
            passed = state.set.isUnscaled ? Time::UnscaledDelta() : Time::Delta();
            // The frame's delta passed before the tween existed. Without this, one started in a
            // frame of 0.1 seconds would begin 0.1 seconds in. It is still advanced, by zero.
            if (state.HasBegunIn(Time::FrameCount())) passed = 0;
        }
        try {
            // Caught for each tween by itself, so that one failing callback ends its own tween and
            // the rest of the pass goes on.
            state.Advance(passed);
        } catch (const std::exception& error) {
            Faults::Report("A tween ended because a callback failed: {}", error.what());
            state.End(TweenEnd::Stay);
        }
    }

    std::vector<std::unique_ptr<TweenState>> all;
    std::vector<TweenState*> running, resting;
};

namespace {

const PerApp<TweenRunner> runner;

} // namespace

// Handles

Tween::Tween(TweenState& state) : state(&state) {}

Tween& Tween::SetDelay(float seconds) {
    if (state) state->set.delay = seconds;
    return *this;
}

Tween& Tween::SetEase(Ease ease) {
    if (state) state->set.ease = ease;
    return *this;
}

Tween& Tween::SetEase(Curve curve) {
    if (state) state->set.curve = std::move(curve);
    return *this;
}

Tween& Tween::SetLoops(int count, LoopKind kind) {
    if (!state) return *this;
    state->set.loops = count;
    state->set.loopKind = kind;
    return *this;
}

Tween& Tween::SetSpeedBased() {
    if (state) state->set.goesBySpeed = true;
    return *this;
}

Tween& Tween::SetUnscaled(bool unscaled) {
    if (state) state->set.isUnscaled = unscaled;
    return *this;
}

Tween& Tween::SetIdle() {
    if (state) state->set.isIdle = true;
    return *this;
}

Tween& Tween::SetOnPhysicsStep() {
    if (state) state->set.isOnPhysicsStep = true;
    return *this;
}

Tween& Tween::SetTag(std::string tag) {
    if (state) state->set.tag = std::move(tag);
    return *this;
}

Tween& Tween::SetTarget(const void* key, ListenerLife life) {
    if (!state) return *this;
    // The key is an identity to compare with; the life is what ties the tween to the object. Both
    // have to speak of the same target.
    state->set.targetKey = key;
    state->set.targetLife = std::move(life);
    state->set.targetLife.LimitToPresentLife();
    return *this;
}

Tween& Tween::OnStart(std::function<void()> action) {
    if (state) state->set.onStart = std::move(action);
    return *this;
}

Tween& Tween::OnStep(std::function<void()> action) {
    if (state) state->set.onStep = std::move(action);
    return *this;
}

Tween& Tween::OnLoop(std::function<void()> action) {
    if (state) state->set.onLoop = std::move(action);
    return *this;
}

Tween& Tween::OnComplete(std::function<void()> action) {
    if (state) state->set.onComplete = std::move(action);
    return *this;
}

Tween& Tween::OnKill(std::function<void()> action) {
    if (state) state->set.onKill = std::move(action);
    return *this;
}

void Tween::Pause() {
    // Just a flag that Advance looks at. The tween stays in `running`, so it still counts as
    // running and can be ended.
    if (state) state->set.isPaused = true;
}

void Tween::Resume() {
    if (state) state->set.isPaused = false;
}

void Tween::Kill() {
    if (state) state->End(TweenEnd::Stay);
}

void Tween::Complete() {
    if (state) state->End(TweenEnd::Complete);
}

bool Tween::IsRunning() const {
    return static_cast<bool>(state);
}
bool Tween::IsPaused() const {
    return state && state->set.isPaused;
}
float Tween::Length() const {
    return state ? static_cast<float>(state->Length()) : 0;
}
TweenWait Tween::Finished() const {
    return TweenWait(state);
}

bool TweenWait::IsReady() {
    // A tween that has ended, or a handle that never had one, leaves nothing to wait for.
    return !state;
}
void TweenWait::Begin(WaitNode& place) {
    // Relies on IsReady having answered false, as `state` is used without a check.
    state->waiters.Add(place);
}

// Sequences

Sequence StartSequence(const void* key, ListenerLife life) {
    // Begins with no length and with nothing to read or write; its content comes from what is put
    // in.
    return Sequence(runner->Begin({.key = key, .life = std::move(life)}, 0));
}

Sequence& Sequence::Append(const Tween& tween) {
    // `set.seconds` is the end of the sequence so far. The 0 for a handle without a state has no
    // effect, since Insert then does nothing.
    return Insert(state ? state->set.seconds : 0, tween);
}

Sequence& Sequence::Join(const Tween& tween) {
    // Takes the start of what was put in last, where Append takes the end of the whole.
    return Insert(state ? static_cast<float>(state->LastStart()) : 0, tween);
}

Sequence& Sequence::Insert(float at, const Tween& tween) {
    // A tween that has already ended is left out without a word, and the sequence stays as it was.
    if (state && tween.state) state->AddTween(at, *tween.state);
    return *this;
}

Sequence& Sequence::AppendInterval(float seconds) {
    // Only moves the end on. After AppendInterval(2) on an empty sequence, the next Append starts
    // at 2.
    if (state) state->set.seconds += seconds;
    return *this;
}

Sequence& Sequence::AppendCall(std::function<void()> action) {
    return InsertCall(state ? state->set.seconds : 0, std::move(action));
}

Sequence& Sequence::InsertCall(float at, std::function<void()> action) {
    // A call takes no time, so its start and end are the same moment.
    if (state) state->Add({.start = at, .end = at, .call = std::move(action)});
    return *this;
}

// Ending several at once

void KillTweensOf(const void* key, TweenEnd end) {
    runner->End(end, [key](const TweenState& state) { return state.IsOf(key); });
}

void KillTweens(const SceneObject& target, TweenEnd end) {
    runner->End(end, [&target](const TweenState& state) {
        if (state.IsOf(Tween::TargetKey(target))) return true;
        // A tween started on a component carries that component's key, so comparing with the
        // object's key alone would miss it.
        return std::ranges::any_of(target.Components(),
                                   [&](Component* component) { return state.IsOf(Tween::TargetKey(*component)); });
    });
}

void KillTweensTagged(std::string_view tag, TweenEnd end) {
    runner->End(end, [tag](const TweenState& state) { return state.set.tag == tag; });
}

// Numbers and places

Tween StartTween(TweenChange change, float seconds) {
    return TweenRunner::HandleTo(runner->Begin(std::move(change), seconds));
}

namespace {

/// A tween over a transform; the target may be one of its object's components.
template <class Read, class Write>
Tween TweenTransform(const TweenBody& body, Read read, Write write, const glm::vec3& to, float seconds) {
    // The body is often a temporary made from an object or component, and the functions below
    // outlive it. They therefore keep the transform's address and not the body; the target's life
    // goes along with them.
    Transform* transform = &body.transform;
    return StartTween({.read = [transform, read] { return TweenNumbers<glm::vec3>::From(read(*transform)); },
                       .write = [transform, write](const glm::dvec4& value) { write(*transform, glm::vec3(value)); },
                       .to = TweenNumbers<glm::vec3>::From(to),
                       .key = Tween::TargetKey(body.target),
                       .life = ListenerLife(&body.target)},
                      seconds);
}

} // namespace

Tween TweenPosition(const TweenBody& body, const glm::vec3& to, float seconds) {
    return TweenTransform(
        body, [](Transform& transform) { return transform.Position(); },
        [](Transform& transform, const glm::vec3& value) { transform.SetPosition(value); }, to, seconds);
}

Tween TweenLocalPosition(const TweenBody& body, const glm::vec3& to, float seconds) {
    return TweenTransform(
        body, [](Transform& transform) { return transform.LocalPosition(); },
        [](Transform& transform, const glm::vec3& value) { transform.SetLocalPosition(value); }, to, seconds);
}

Tween TweenScale(const TweenBody& body, const glm::vec3& to, float seconds) {
    return TweenTransform(
        body, [](Transform& transform) { return transform.LocalScale(); },
        [](Transform& transform, const glm::vec3& value) { transform.SetLocalScale(value); }, to, seconds);
}

Tween TweenScale(const TweenBody& body, float to, float seconds) {
    return TweenScale(body, glm::vec3(to), seconds);
}

Tween TweenAngles(const TweenBody& body, const glm::vec3& to, float seconds) {
    // The three angles are blended as plain numbers, not as rotations. So 0 to 360 passes through
    // 180, where a blend of rotations would see the same start and end and stand still.
    return TweenTransform(
        body, [](Transform& transform) { return Rotation::ToEuler(transform.LocalRotation()); },
        [](Transform& transform, const glm::vec3& value) { transform.SetLocalRotation(Rotation::FromEuler(value)); },
        to, seconds);
}

Tween TweenJump(const TweenBody& body, const glm::vec3& to, float height, int hops, float seconds) {
    Transform* transform = &body.transform;
    // Shared because `begin` fills it and `move` reads it, each in a function object of its own
    // that is copied and moved about.
    auto from = std::make_shared<glm::vec3>();
    auto begin = [=] {
        *from = transform->Position();
        // The tween itself only runs from 0 to 1; `move` makes a place of that share.
        return glm::dvec4(0);
    };
    auto move = [=](const glm::dvec4& share) {
        glm::vec3 place = glm::mix(*from, to, static_cast<float>(share.x));
        // How far the present hop has come, from 0 to 1. With 2 hops, a share of 0.25 gives 0.5,
        // and 4 * height * 0.5 * 0.5 is the full height. A share of 1 gives 0 again, so the jump
        // ends exactly at `to`.
        double hop = share.x * hops - std::floor(share.x * hops);
        place.y += static_cast<float>(4 * height * hop * (1 - hop));
        transform->SetPosition(place);
    };
    // Linear in place of the usual ease gives all hops the same time: 2 hops in 1 second take half
    // a second each. The caller can still choose another on the handle.
    return StartTween({.read = begin,
                       .write = move,
                       .to = glm::dvec4(1),
                       .key = Tween::TargetKey(body.target),
                       .life = ListenerLife(&body.target)},
                      seconds)
        .SetEase(Ease::Linear);
}

} // namespace engine
