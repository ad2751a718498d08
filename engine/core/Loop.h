#pragma once
#include "engine/core/Event.h"
#include "engine/core/Task.h"

#include <cstdint>
#include <functional>
#include <vector>

namespace engine {

class App;
class Component;

/// The components that override one per-frame hook, in the order in which they became active. Hooks may add and
/// remove components while the list is iterated.
class HookList {
public:
    explicit HookList(int kind) : kind(kind) {}
    void Add(Component& component);
    void Remove(Component& component);
    template <class Call>
    void Walk(Call&& call);

private:
    void Tidy();

    int kind; // this list's index in `Component::hooks` and `Component::hookPlaces`
    std::vector<Component*> components;
    bool hasBlanks = false;
};

/// Runs the frames of one app. What happens when is a contract:
///  1. results of background threads, then `onInput`
///  2. `OnStarted` of components that became active since the last frame
///  3. fixed physics steps for the accumulated scaled time: `OnPhysicsStep`, physics waits and delays, `onPhysics`
///  4. `OnFrame`, then `onTweens`
///  5. waits that are due, first in, first out
///  6. `OnLateFrame`, then `onLayout`
///  7. destroyed objects are removed
///  8. waits for the end of the frame
///  9. `onDraw`
/// A wait of step 5 is due in the next frame at the earliest. An exception from a hook is logged and ends only that
/// hook.
class Loop {
public:
    explicit Loop(App& app);
    ~Loop();

    /// The loop's app is the current one during the call, so that several apps can be stepped in turn. A frame of any
    /// length runs all its physics steps; clamping a stalled frame is up to the caller.
    void RunFrame(double realSeconds);

    /// Runs frames until this much time has passed.
    void Run(double seconds, double frameLength = 1.0 / 60);

    /// Ends all waits as cancelled.
    void CancelWaits();

    Event<> onInput, onPhysics, onTweens, onLayout, onDraw;

private:
    friend class Time;
    friend class FrameWait;
    friend class Component;

    void AddHooks(Component& component);
    void RemoveHooks(Component& component);
    void StartComponents();
    void RunPhysics();
    void RunHooks(HookList& hooks, const char* name, void (Component::*hook)());
    void Post(const Event<>& phase);
    void ResumeDue(WaitRing& waits);

    App& app;
    WaitRing frameWaits, physicsWaits, endOfFrameWaits;
    HookList frameHooks{0}, lateHooks{1}, physicsHooks{2};
    std::vector<Hold<Component>> toStart;

    double now = 0, unscaledNow = 0, physicsNow = 0;
    double gathered = 0; // the fixed-step accumulator, in scaled seconds
    float delta = 0, unscaledDelta = 0, scale = 1;
    std::uint64_t frame = 0;
};

/// A wait that the loop ends in one phase of a frame. `co_await NextFrame();`
class FrameWait : public Wait {
public:
    enum class Phase { Frame, PhysicsStep, EndOfFrame };

    explicit FrameWait(CancelToken token, Phase phase = Phase::Frame) : Wait(std::move(token)), phase(phase) {}
    void await_resume() { ThrowIfFailed(); }
    virtual bool IsDue() { return true; }

protected:
    void Begin(WaitNode& place) override;

private:
    friend class Loop;
    Phase phase;
    std::uint64_t begunIn = 0;
};

/// The clock that a delay counts on. A delay on `Physics` time also resumes inside a physics step.
enum class TimeKind { Scaled, Unscaled, Physics };

class DelayWait final : public FrameWait {
public:
    DelayWait(double seconds, TimeKind kind, CancelToken token);
    DelayWait(double seconds, TimeKind kind, CancelToken token, Phase phase);
    bool IsDue() override { return Now(kind) >= due; }

private:
    static double Now(TimeKind kind);
    double due;
    TimeKind kind;
};

class ConditionWait final : public FrameWait {
public:
    ConditionWait(std::function<bool()> condition, CancelToken token)
        : FrameWait(std::move(token)), condition(std::move(condition)) {}
    bool IsDue() override { return condition(); }

private:
    std::function<bool()> condition;
};

inline FrameWait NextFrame(CancelToken token = {}) {
    return FrameWait(std::move(token));
}
inline DelayWait Delay(double seconds, TimeKind kind = TimeKind::Scaled, CancelToken token = {}) {
    return DelayWait(seconds, kind, std::move(token));
}
inline DelayWait DelayMs(double milliseconds, TimeKind kind = TimeKind::Scaled, CancelToken token = {}) {
    return DelayWait(milliseconds / 1000, kind, std::move(token));
}
/// A delay that resumes at the end of the frame in which its time is up, after the late hooks.
inline DelayWait DelayToEndOfFrame(double seconds, TimeKind kind = TimeKind::Scaled, CancelToken token = {}) {
    return DelayWait(seconds, kind, std::move(token), FrameWait::Phase::EndOfFrame);
}
/// Resumes once the condition holds. The condition is tested once per frame, starting with the next frame.
inline ConditionWait Until(std::function<bool()> condition, CancelToken token = {}) {
    return ConditionWait(std::move(condition), std::move(token));
}
inline FrameWait NextPhysicsStep(CancelToken token = {}) {
    return FrameWait(std::move(token), FrameWait::Phase::PhysicsStep);
}
inline FrameWait EndOfFrame(CancelToken token = {}) {
    return FrameWait(std::move(token), FrameWait::Phase::EndOfFrame);
}

} // namespace engine
