#pragma once
#include "engine/core/Destroyable.h"
#include "engine/core/Event.h"
#include "engine/core/SceneObject.h"
#include "engine/core/Wait.h"
#include "engine/draw/Color.h"
#include "engine/tween/Ease.h"

#include <cstdint>
#include <functional>
#include <glm/vec2.hpp>
#include <glm/vec3.hpp>
#include <glm/vec4.hpp>
#include <optional>
#include <string>
#include <string_view>

namespace engine {

class TweenState;
class TweenWait;

/// What a loop does after its first run.
enum class LoopKind : std::uint8_t {
    Restart,    // from the beginning again
    Yoyo,       // backwards, forwards, …
    Incremental // on from where it ended; sequences restart
};

/// A handle to a change over time. The change runs by itself from the next frame on, whether anybody keeps the handle
/// or not, and ends when its target is destroyed or returns to its pool. A handle to a tween that has ended does
/// nothing.
///
///     TweenScale(*icon, 1.2f, 0.15f).SetEase(Ease::OutBack).OnComplete([this] { ShowPrice(); });
///     co_await TweenAlpha(*group, 0, 0.3f).Finished();
///
/// Callbacks may do anything, also kill or start tweens; when the last ones run, the tween has ended already. They are
/// not called once the target is gone.
class Tween {
public:
    static constexpr int endless = -1;

    Tween() = default;

    Tween& SetDelay(float seconds);
    /// `OutQuad` unless told otherwise.
    Tween& SetEase(Ease ease);
    Tween& SetEase(Curve curve);
    /// Counts all runs, so 2 with `Yoyo` is there and back.
    Tween& SetLoops(int count, LoopKind kind = LoopKind::Restart);
    /// What was given as its seconds are units a second.
    Tween& SetSpeedBased();
    /// Runs on while game time stands still.
    Tween& SetUnscaled(bool unscaled = true);
    /// Idle motion: an endless tween that stops at the end of a loop, after a yoyo's way back, while the `IdleClock`
    /// rests.
    Tween& SetIdle();
    /// Advances in the physics steps instead of once per frame.
    Tween& SetOnPhysicsStep();
    Tween& SetTag(std::string tag);
    /// Ends with this object, too, and is meant when its tweens are killed. Without it, the target is what changes.
    template <class O>
    Tween& SetTarget(O& target) {
        return SetTarget(TargetKey(target), ListenerLife(&target));
    }

    /// Once, after the delay.
    Tween& OnStart(std::function<void()> action);
    /// After each change.
    Tween& OnStep(std::function<void()> action);
    /// At the end of each repetition, the last one included.
    Tween& OnLoop(std::function<void()> action);
    /// When it has run to its end.
    Tween& OnComplete(std::function<void()> action);
    /// When it has ended, whether it came to its end or was killed.
    Tween& OnKill(std::function<void()> action);

    void Pause();
    void Resume();
    /// Ends it where it is.
    void Kill();
    /// Brings it to its end at once. An endless one ends where it is.
    void Complete();

    bool IsRunning() const; // also while it waits or is paused
    bool IsPaused() const;
    /// Seconds of all its runs, without the delay; infinite for an endless one.
    float Length() const;

    /// `co_await tween.Finished();` goes on when the tween has ended, in whatever way.
    TweenWait Finished() const;

    /// One identity for an object, through whichever of its classes it is seen.
    template <class O>
    static const void* TargetKey(const O& target) {
        if constexpr (std::is_polymorphic_v<O>) {
            return dynamic_cast<const void*>(&target);
        } else {
            return &target;
        }
    }

protected:
    friend class TweenRunner;
    friend class Sequence;
    explicit Tween(TweenState& state);
    Tween& SetTarget(const void* key, ListenerLife life);

    Ref<TweenState> state;
};

/// Several tweens on one line of time. Tweens that are put in run as parts of it and no longer by themselves; their
/// delays, loops and callbacks stay. It ends as soon as a target of one of them is gone. Set up the parts first, then
/// the whole:
///
///     StartSequence(*this)
///         .Append(TweenScale(*title, 1, 0.2f))
///         .Join(TweenAlpha(*group, 1, 0.2f))
///         .AppendInterval(2)
///         .SetLoops(Tween::endless);
class Sequence : public Tween {
public:
    Sequence() = default;

    /// After everything that is in it.
    Sequence& Append(const Tween& tween);
    /// Together with what was put in last.
    Sequence& Join(const Tween& tween);
    Sequence& Insert(float at, const Tween& tween);
    Sequence& AppendInterval(float seconds);
    Sequence& AppendCall(std::function<void()> action);
    Sequence& InsertCall(float at, std::function<void()> action);

private:
    friend Sequence StartSequence(const void* key, ListenerLife life);
    explicit Sequence(TweenState& state) : Tween(state) {}
};

Sequence StartSequence(const void* key, ListenerLife life);
template <class O>
Sequence StartSequence(O& target) {
    return StartSequence(Tween::TargetKey(target), ListenerLife(&target));
}

/// Waits for the end of a tween.
class TweenWait final : public Wait {
public:
    explicit TweenWait(Ref<TweenState> state) : state(std::move(state)) {}
    void await_resume() { ThrowIfFailed(); }

private:
    bool IsReady() override;
    void Begin(WaitNode& place) override;
    Ref<TweenState> state;
};

// Ending several at once

enum class TweenEnd : std::uint8_t { Stay, Complete };

void KillTweensOf(const void* key, TweenEnd end);
/// Ends all tweens whose target this is; for a scene object, also those of its components.
template <class O>
void KillTweens(const O& target, TweenEnd end = TweenEnd::Stay) {
    KillTweensOf(Tween::TargetKey(target), end);
}
void KillTweens(const SceneObject& target, TweenEnd end = TweenEnd::Stay);
void KillTweensTagged(std::string_view tag, TweenEnd end = TweenEnd::Stay);

// Numbers

/// What a tween reads and writes, as up to four numbers.
struct TweenChange {
    std::function<glm::dvec4()> read; // where it begins, asked after the delay; none: at `from`
    std::function<void(const glm::dvec4&)> write;
    glm::dvec4 from{0};
    glm::dvec4 to{0};
    const void* key = nullptr;
    ListenerLife life;
};
Tween StartTween(TweenChange change, float seconds);

/// How a type becomes up to four numbers and back.
template <class T>
struct TweenNumbers {
    static_assert(std::is_arithmetic_v<T>, "no tween for this type");
    static glm::dvec4 From(T value) { return {static_cast<double>(value), 0, 0, 0}; }
    static T To(const glm::dvec4& numbers) {
        if constexpr (std::is_integral_v<T>) return static_cast<T>(std::llround(numbers.x));
        return static_cast<T>(numbers.x);
    }
};
template <>
struct TweenNumbers<glm::vec2> {
    static glm::dvec4 From(glm::vec2 value) { return {value, 0, 0}; }
    static glm::vec2 To(const glm::dvec4& numbers) { return numbers; }
};
template <>
struct TweenNumbers<glm::vec3> {
    static glm::dvec4 From(const glm::vec3& value) { return {value, 0}; }
    static glm::vec3 To(const glm::dvec4& numbers) { return numbers; }
};
template <>
struct TweenNumbers<Color> {
    static glm::dvec4 From(const Color& value) { return {value.r, value.g, value.b, value.a}; }
    static Color To(const glm::dvec4& numbers) {
        glm::vec4 shares = numbers;
        return {shares.r, shares.g, shares.b, shares.a};
    }
};

/// Hands a number, vector or colour to `write` on its way from one value to another, as long as `owner` exists. Whole
/// numbers are rounded.
///
///     TweenValue(*this, shownGold, newGold, 0.5f, [this](int gold) { txtGold->SetNumber(gold); });
template <class O, class T, class F>
Tween TweenValue(O& owner, T from, std::type_identity_t<T> to, float seconds, F write) {
    return StartTween({.write = [write](const glm::dvec4& value) { write(TweenNumbers<T>::To(value)); },
                       .from = TweenNumbers<T>::From(from),
                       .to = TweenNumbers<T>::From(to),
                       .key = Tween::TargetKey(owner),
                       .life = ListenerLife(&owner)},
                      seconds);
}

/// Changes what `read` tells of an object and `write` sets, from where it is when the tween starts.
template <class O, class R, class W>
Tween TweenProperty(O& object, R read, W write, std::invoke_result_t<R, O&> to, float seconds) {
    using T = std::remove_cvref_t<std::invoke_result_t<R, O&>>;
    return StartTween(
        {.read = [&object, read] { return TweenNumbers<T>::From(read(object)); },
         .write = [&object, write](const glm::dvec4& value) { write(object, TweenNumbers<T>::To(value)); },
         .to = TweenNumbers<T>::From(to),
         .key = Tween::TargetKey(object),
         .life = ListenerLife(&object)},
        seconds);
}

/// Calls `action` once after a while, as long as `owner` exists.
template <class O>
Tween CallAfter(O& owner, float seconds, std::function<void()> action) {
    return StartTween({.key = Tween::TargetKey(owner), .life = ListenerLife(&owner)}, seconds)
        .OnComplete(std::move(action));
}

// Places

/// Whose place changes: an object, or that of a component, which is then the tween's target.
class TweenBody {
public:
    TweenBody(SceneObject& object) : transform(object.GetTransform()), target(object) {}
    TweenBody(const Component& component)
        : transform(component.GetTransform()), target(const_cast<Component&>(component)) {}

    Transform& transform;
    Destroyable& target;
};

Tween TweenPosition(const TweenBody& body, const glm::vec3& to, float seconds);
Tween TweenLocalPosition(const TweenBody& body, const glm::vec3& to, float seconds);
Tween TweenScale(const TweenBody& body, const glm::vec3& to, float seconds);
Tween TweenScale(const TweenBody& body, float to, float seconds);
/// Turns through all angles between, so 360 is a whole turn; relative to the parent, in degrees.
Tween TweenAngles(const TweenBody& body, const glm::vec3& to, float seconds);
/// Hops to a place in the world; `height` is that of each hop above the straight way.
Tween TweenJump(const TweenBody& body, const glm::vec3& to, float height, int hops, float seconds);

} // namespace engine
