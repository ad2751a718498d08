/*
 * Drives an app's frame in fixed phases: time, background results, input, starts, physics, frame
 * hooks, tweens, waits, late hooks, layout, scene ends and drawing. Components sit in one hook
 * list per kind, and suspended tasks in one ring per wait phase. `Time` and `FrameWait` find the
 * loop through `App::Current()`, so they read the counters that `RunFrame` has just advanced.
 */
#include "engine/core/Loop.h"

#include "engine/core/App.h"
#include "engine/core/Clock.h"
#include "engine/core/Component.h"
#include "engine/core/Faults.h"
#include "engine/core/Inbox.h"
#include "engine/core/Scenes.h"
#include "engine/core/Time.h"
#include "engine/core/TypeName.h"

namespace engine {
namespace {

constexpr double rounding = 1e-6; // seconds; frame lengths add up inexactly

Loop& CurrentLoop() {
    return App::Current().GetLoop();
}

} // namespace

// `hookPlaces[kind]` is the component's index in this list, or negative when it isn't in it, so
// adding it twice does nothing.
void HookList::Add(Component& component) {
    if (!(component.hooks & (1 << kind)) || component.hookPlaces[kind] >= 0) return;
    component.hookPlaces[kind] = static_cast<std::int32_t>(components.size());
    components.push_back(&component);
}

// Leaves a null instead of erasing, because a walk may be under way and the other components'
// places must stay right.
void HookList::Remove(Component& component) {
    std::int32_t& place = component.hookPlaces[kind];
    if (place < 0) return;
    components[place] = nullptr;
    place = -1;
    hasBlanks = true;
}

template <class Call>
void HookList::Walk(Call&& call) {
    // The count is fixed first, so components added during the walk are first called in the next
    // one. Indexing survives a reallocation by `push_back`.
    for (std::size_t i = 0, count = components.size(); i < count; ++i) {
        if (components[i]) call(*components[i]);
    }
    Tidy();
}

void HookList::Tidy() {
    if (!hasBlanks) return;
    hasBlanks = false;
    std::erase(components, nullptr);
    // Erasing shifts the rest: in [A, null, C], the place of C goes from 2 to 1.
    for (std::size_t i = 0; i < components.size(); ++i) {
        components[i]->hookPlaces[kind] = static_cast<std::int32_t>(i);
    }
}

Loop::Loop(App& app) : app(app) {}
Loop::~Loop() = default;

void Loop::RunFrame(double realSeconds) {
    App::Scope current(app);
    app.GetClock().Advance(realSeconds);
    ++frame;
    unscaledDelta = static_cast<float>(realSeconds);
    delta = unscaledDelta * scale;
    unscaledNow += realSeconds;
    now += realSeconds * scale;

    if (app.HasVirtualTime()) {
        app.GetInbox().DeliverAllPending();
    } else {
        app.GetInbox().Deliver();
    }
    Post(onInput);
    StartComponents();
    RunPhysics();
    RunHooks(frameHooks, "OnFrame", &Component::OnFrame);
    Post(onTweens);
    ResumeDue(frameWaits);
    RunHooks(lateHooks, "OnLateFrame", &Component::OnLateFrame);
    Post(onLayout);
    app.GetScenes().EndDoomed();
    ResumeDue(endOfFrameWaits);
    Post(onDraw);
}

// Shortens the last frame to end on time: 1 second in frames of 0.3 gives three full ones and one
// of 0.1. `frameLength` must be positive, or the loop doesn't end.
void Loop::Run(double seconds, double frameLength) {
    double end = unscaledNow + seconds;
    while (unscaledNow < end - rounding) RunFrame(std::min(frameLength, end - unscaledNow));
}

void Loop::CancelWaits() {
    // A task may answer its cancellation with another wait.
    while (!frameWaits.IsEmpty() || !physicsWaits.IsEmpty() || !endOfFrameWaits.IsEmpty()) {
        frameWaits.CancelAll();
        physicsWaits.CancelAll();
        endOfFrameWaits.CancelAll();
    }
}

void Loop::AddHooks(Component& component) {
    frameHooks.Add(component);
    lateHooks.Add(component);
    physicsHooks.Add(component);
}

void Loop::RemoveHooks(Component& component) {
    frameHooks.Remove(component);
    lateHooks.Remove(component);
    physicsHooks.Remove(component);
}

void Loop::StartComponents() {
    // Whatever `OnStarted` queues lands in the fresh list and starts in the next frame.
    auto starting = std::exchange(toStart, {});
    for (auto& component : starting) {
        // Skipped components leave the queue without being started.
        if (component->wasStarted || !component->IsActive() || component->IsGoing()) continue;
        component->wasStarted = true;
        AddHooks(*component.Get());
        component->CallOnce("OnStarted", &Component::OnStarted);
    }
}

// Runs as many fixed steps as the scaled time gathered so far allows and carries the remainder
// over. If the step were 0.02, then 0.05 gathered would give two steps and leave 0.01. At scale 0
// nothing is gathered.
void Loop::RunPhysics() {
    gathered += delta;
    if (gathered < Time::physicsStep - rounding) return;
    // `Time::Delta()` gives the step length while physics runs; the frame's own value is put back
    // for the later phases.
    float frameDelta = std::exchange(delta, static_cast<float>(Time::physicsStep));
    while (gathered >= Time::physicsStep - rounding) {
        gathered -= Time::physicsStep;
        physicsNow += Time::physicsStep;
        RunHooks(physicsHooks, "OnPhysicsStep", &Component::OnPhysicsStep);
        ResumeDue(physicsWaits);
        Post(onPhysics);
    }
    delta = frameDelta;
}

void Loop::RunHooks(HookList& hooks, const char* name, void (Component::*hook)()) {
    hooks.Walk([&](Component& component) { component.Call(name, hook); });
}

// An exception ends this phase for its remaining listeners, but the frame goes on with the next
// phase.
void Loop::Post(const Event<>& phase) {
    try {
        phase.Post();
    } catch (const std::exception& error) {
        Faults::Report("A part of the frame failed: {}", error.what());
    }
}

void Loop::ResumeDue(WaitRing& waits) {
    waits.ResumeIf([this](Wait& any) {
        auto& wait = static_cast<FrameWait&>(any);
        // A wait for the next frame that begins before `frameWaits` is resumed, say in `OnFrame`,
        // would otherwise end in the same frame. Physics and end-of-frame waits may end in the
        // frame they began in.
        return (wait.phase != FrameWait::Phase::Frame || wait.begunIn != frame) && wait.IsDue();
    });
}

void FrameWait::Begin(WaitNode& place) {
    Loop& loop = CurrentLoop();
    begunIn = loop.frame;
    switch (phase) {
    case Phase::Frame: return loop.frameWaits.Add(place);
    case Phase::PhysicsStep: return loop.physicsWaits.Add(place);
    case Phase::EndOfFrame: return loop.endOfFrameWaits.Add(place);
    }
}

DelayWait::DelayWait(double seconds, TimeKind kind, CancelToken token)
    : DelayWait(seconds, kind, std::move(token), kind == TimeKind::Physics ? Phase::PhysicsStep : Phase::Frame) {}

DelayWait::DelayWait(double seconds, TimeKind kind, CancelToken token, Phase phase)
    : FrameWait(std::move(token), phase), due(Now(kind) + seconds - rounding), kind(kind) {}

double DelayWait::Now(TimeKind kind) {
    switch (kind) {
    case TimeKind::Scaled: return Time::Now();
    case TimeKind::Unscaled: return Time::UnscaledNow();
    case TimeKind::Physics: return Time::PhysicsNow();
    }
    return 0;
}

float Time::Delta() {
    return CurrentLoop().delta;
}
float Time::UnscaledDelta() {
    return CurrentLoop().unscaledDelta;
}
double Time::Now() {
    return CurrentLoop().now;
}
double Time::UnscaledNow() {
    return CurrentLoop().unscaledNow;
}
double Time::PhysicsNow() {
    return CurrentLoop().physicsNow;
}
float Time::Scale() {
    return CurrentLoop().scale;
}
// Negative scales become 0, so scaled time can stop but not run backwards. `delta` keeps its value
// until the next frame.
void Time::SetScale(float scale) {
    CurrentLoop().scale = std::max(scale, 0.0f);
}
std::uint64_t Time::FrameCount() {
    return CurrentLoop().frame;
}

} // namespace engine
