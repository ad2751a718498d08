#pragma once
#include "engine/core/Event.h"
#include "engine/core/Task.h"

#include <cstdint>
#include <functional>
#include <vector>

namespace engine {

class App;
class Component;

/// The components that override one per-frame hook, in the order in which they became active. Can change while walked.
class HookList {
public:
    explicit HookList(int kind) : kind(kind) {}
    void Add(Component& component);
    void Remove(Component& component);
    template <class Call>
    void Walk(Call&& call);

private:
    void Tidy();

    int kind; // which of a component's bits and places belong to this list
    std::vector<Component*> components;
    bool hasBlanks = false;
};

/// Runs the frames of one app. What happens when is a contract:
///  1. answers from the background, then `onInput`
///  2. `OnStarted` of components that became active since the last frame
///  3. physics steps for the scaled time that has gathered: `OnPhysicsStep`, waits for a step, `onPhysics`
///  4. `OnFrame`, then `onTweens`
///  5. waits that are due, first in, first out
///  6. `OnLateFrame`, then `onLayout`
///  7. destroyed objects go
///  8. waits for the end of the frame
///  9. `onDraw`
/// A wait begun in one frame is due in the next at the earliest. What leaves a hook as an exception is logged and ends
/// only that hook.
class Loop {
public:
    explicit Loop(App& app);
    ~Loop();

    /// Makes its app the current one meanwhile, so that several can be stepped in turn. Any length is fine, with all
    /// its physics steps; only the program's outer loop shortens a stall.
    void RunFrame(double realSeconds);

    /// Runs frames until this much time has passed.
    void Run(double seconds, double frameLength = 1.0 / 60);

    /// Ends all waits as cancelled.
    void CancelWaits();

    Event<> onInput, onPhysics, onTweens, onLayout, onDraw;

private:
    friend class Time;
    friend class FrameWait;
    friend class PhysicsStepWait;
    friend class EndOfFrameWait;
    friend class Component;

    void AddHooks(Component& component);
    void RemoveHooks(Component& component);
    void StartComponents();
    void RunPhysics();
    void RunHooks(HookList& hooks, const char* name, void (Component::*hook)());
    void Post(const Event<>& phase);
    void ResumeFrameWaits();

    App& app;
    WaitRing frameWaits, physicsWaits, endOfFrameWaits;
    HookList frameHooks{0}, lateHooks{1}, physicsHooks{2};
    std::vector<Hold<Component>> toStart;

    double now = 0, unscaledNow = 0, physicsNow = 0;
    double gathered = 0; // scaled time that no physics step has used yet
    float delta = 0, unscaledDelta = 0, scale = 1;
    std::uint64_t frame = 0;
};

/// Waits that the loop ends. `co_await NextFrame();`
class FrameWait : public Wait {
public:
    explicit FrameWait(CancelToken token) : Wait(std::move(token)) {}
    void await_resume() { ThrowIfFailed(); }
    virtual bool IsDue() { return true; }

protected:
    void Begin(WaitNode& place) override;

private:
    friend class Loop;
    std::uint64_t begunIn = 0;
};

enum class TimeKind { Scaled, Unscaled, Physics };

class DelayWait final : public FrameWait {
public:
    DelayWait(double seconds, TimeKind kind, CancelToken token);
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

class PhysicsStepWait final : public Wait {
public:
    using Wait::Wait;
    void await_resume() { ThrowIfFailed(); }

private:
    void Begin(WaitNode& place) override;
};

class EndOfFrameWait final : public Wait {
public:
    using Wait::Wait;
    void await_resume() { ThrowIfFailed(); }

private:
    void Begin(WaitNode& place) override;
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
/// Goes on once the condition holds; it is tested once a frame, the first time in the next.
inline ConditionWait Until(std::function<bool()> condition, CancelToken token = {}) {
    return ConditionWait(std::move(condition), std::move(token));
}
inline PhysicsStepWait NextPhysicsStep(CancelToken token = {}) {
    return PhysicsStepWait(std::move(token));
}
inline EndOfFrameWait EndOfFrame(CancelToken token = {}) {
    return EndOfFrameWait(std::move(token));
}

} // namespace engine
