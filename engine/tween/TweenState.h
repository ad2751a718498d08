#pragma once
#include "engine/tween/Tween.h"

#include <vector>

namespace engine {

/// One tween or sequence while it runs. Reused for others afterwards, which handles notice by its life number.
class TweenState final : public Destroyable {
public:
    /// A tween or a call on a sequence's line of time.
    struct Part {
        double start = 0;
        double end = 0;
        Ref<TweenState> tween;
        std::function<void()> call;
    };

    struct Settings {
        double delay = 0;
        float seconds = 0; // of one run; units a second if it goes by speed
        Ease ease = Ease::OutQuad;
        std::optional<Curve> curve;
        int loops = 1;
        LoopKind loopKind = LoopKind::Restart;
        bool goesBySpeed = false;
        bool isUnscaled = false;
        bool isOnPhysicsStep = false;
        bool isIdle = false;
        bool isPaused = false;
        std::string tag;
        const void* targetKey = nullptr; // none: what it changes
        ListenerLife targetLife;
        std::function<void()> onStart, onStep, onLoop, onComplete, onKill;
    };

    TweenState() { BeginNewLife(); } // references to the very first life would serve all

    void Begin(TweenChange newChange, float seconds, std::uint64_t frame);
    /// Lets go of everything that it kept.
    void Forget();

    /// Lets time pass; ends the tween when it is over or its target is gone.
    void Advance(double passed);
    void End(TweenEnd how);
    void EndSilently();

    bool HasEnded() const { return hasEnded; }
    bool IsPart() const { return isPart; }
    bool HasBegunIn(std::uint64_t frame) const { return begunIn == frame; }
    bool IsOf(const void* key) const { return (set.targetKey ? set.targetKey : change.key) == key; }

    /// Puts a part on this sequence's line of time.
    void Add(Part part);
    void AddTween(double start, TweenState& tween);
    double LastStart() const { return lastStart; }

    /// Seconds of one run, and of all.
    double RunLength();
    double Length();

    Settings set;
    WaitRing waiters;

private:
    /// Which run, and how far from the beginning of its line of time.
    struct Moment {
        int run = 0;
        double place = 0;
    };
    static constexpr double notBegun = -1;

    /// The end of the loop that it is in at this time after the delay.
    double EndOfLoop(double at);
    Moment MomentAt(double at);
    bool IsBackwards(int run) const { return set.loopKind == LoopKind::Yoyo && run % 2 == 1; }
    bool IsGone() const;
    void Start();
    /// How many repetitions are complete at this time after the delay.
    int RunsDoneAt(double at);
    /// Takes everything to this time after the delay, forwards or backwards.
    void GoTo(double at);
    void Write(const Moment& moment);
    void Walk(const Moment& next);
    void WalkParts(double from, double to);
    void Rewind();
    void MarkEnded();

    TweenChange change;
    std::vector<Part> parts;        // by their start
    double lastStart = 0;           // of the part that was put in last
    std::optional<double> measured; // length of a run that goes by speed
    double elapsed = 0;             // with the delay
    double time = notBegun;
    Moment now{.place = notBegun};
    std::uint64_t begunIn = 0;
    bool hasStarted = false;
    bool hasEnded = true;
    bool isPart = false;
};

} // namespace engine
