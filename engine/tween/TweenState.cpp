/*
 * Drives one tween or sequence from its delay to its end. Advance adds the time passed, takes off
 * the delay and hands the rest to GoTo, which turns it into a run and a place in that run. A plain
 * tween then writes a mixed value, while a sequence walks its parts and calls GoTo on their
 * tweens. Callbacks may end the tween midway, so hasEnded is looked at again after they return. An
 * object is reused: Forget clears the last use, then Begin and the settings fill it anew.
 */
#include "engine/tween/TweenState.h"

#include "engine/core/Faults.h"
#include "engine/core/IdleClock.h"

namespace engine {
namespace {

constexpr double rounding = 1e-6; // seconds; frame lengths add up inexactly

void Call(const std::function<void()>& action) {
    if (action) action();
}

/// Whoever else waits for the end hears of it also when a callback fails.
void TellOfEnd(const std::function<void()>& action) {
    try {
        Call(action);
    } catch (const std::exception& error) {
        Faults::Report("A callback at the end of a tween failed: {}", error.what());
    }
}

} // namespace

// Elapsed time, parts and the start flag stay as they are here, so Forget must come before a
// second Begin.
void TweenState::Begin(TweenChange newChange, float seconds, std::uint64_t frame) {
    change = std::move(newChange);
    change.life.LimitToPresentLife();
    set.seconds = seconds;
    begunIn = frame;
    hasEnded = false;
}

void TweenState::Forget() {
    set = {};
    change = {};
    parts.clear();
    lastStart = elapsed = 0;
    measured.reset();
    time = notBegun;
    now = {.place = notBegun};
    hasStarted = isPart = false;
}

bool TweenState::IsGone() const {
    if (change.life.IsGone() || set.targetLife.IsGone()) return true;
    // One part whose target is gone makes the whole sequence gone, through nested sequences too.
    return std::ranges::any_of(parts, [](const Part& part) { return part.tween && part.tween->IsGone(); });
}

double TweenState::RunLength() {
    if (!set.goesBySpeed) return set.seconds;
    if (!measured) {
        // Before the start `from` isn't filled yet, so the present value is read. From 0 to 100 at
        // 50 units a second gives 2 seconds.
        glm::dvec4 from = change.read && !hasStarted ? change.read() : change.from;
        measured = set.seconds > 0 ? glm::length(change.to - from) / set.seconds : 0;
    }
    return *measured;
}

double TweenState::Length() {
    if (set.loops == Tween::endless) return std::numeric_limits<double>::infinity();
    return RunLength() * set.loops;
}

void TweenState::Advance(double passed) {
    if (IsGone()) return EndSilently();
    double latest = std::numeric_limits<double>::infinity();
    // A resting idle tween may still finish its loop, but no more. With Yoyo runs of 0.5 seconds a
    // loop takes 1, so a tween at 1.3 stops at 2.
    if (set.isIdle && idleClock->IsResting()) latest = set.delay + EndOfLoop(elapsed - set.delay);
    elapsed = std::min(elapsed + passed, latest);
    double at = elapsed - set.delay;
    if (at < -rounding) return;
    if (!hasStarted) Start();
    if (hasEnded) return;
    // Ten frames of 0.1 add up to slightly less than 1, which must still end a tween of one
    // second.
    if (at >= Length() - rounding) {
        End(TweenEnd::Complete);
    } else {
        GoTo(at);
    }
}

void TweenState::Start() {
    hasStarted = true;
    // Comes before the read, so what the callback moves counts as the beginning.
    Call(set.onStart);
    if (hasEnded) return;
    if (change.read) change.from = change.read();
    // A part keeps its length, because the sequence has already placed its end by it.
    if (!isPart) measured.reset(); // it may have moved since somebody asked
}

void TweenState::End(TweenEnd how) {
    if (hasEnded) return;
    bool completes = how == TweenEnd::Complete && set.loops != Tween::endless;
    // The final value is written while the tween still counts as running; a callback on the way
    // may end it first.
    if (completes) {
        GoTo(Length());
        if (hasEnded) return;
    }
    // Marked before the callbacks, so that an End called from one of them returns at once.
    MarkEnded();
    if (completes && !isPart) TellOfEnd(set.onComplete);
    TellOfEnd(set.onKill);
    for (std::size_t i = 0; i < parts.size(); ++i) {
        if (parts[i].tween) parts[i].tween->End(TweenEnd::Stay);
    }
    waiters.ResumeAll();
}

void TweenState::EndSilently() {
    if (hasEnded) return;
    MarkEnded();
    for (Part& part : parts) {
        if (part.tween) part.tween->EndSilently();
    }
    waiters.ResumeAll();
}

void TweenState::MarkEnded() {
    hasEnded = true;
    BeginNewLife(); // handles are empty from here on
}

void TweenState::GoTo(double at) {
    if (!hasStarted) {
        if (at < 0) return;
        Start();
        if (hasEnded) return;
    }
    double length = Length();
    // True once per arrival: `time` starts at -1, so even a tween of no length arrives, and Rewind
    // puts it back for the next run.
    bool arrives = at >= length && time < length;
    int runsBefore = RunsDoneAt(time);
    time = std::clamp(at, 0.0, length);
    if (parts.empty()) {
        Write(MomentAt(time));
    } else {
        Walk(MomentAt(time));
    }
    if (!hasEnded) Call(set.onStep);
    if (set.onLoop) {
        // A long frame can finish several runs: from 0.4 to 1.6 with runs of 0.5 gives three
        // calls. Going backwards gives none.
        for (int run = runsBefore, done = RunsDoneAt(time); run < done && !hasEnded; ++run) set.onLoop();
    }
    if (!hasEnded && isPart && arrives) Call(set.onComplete);
}

int TweenState::RunsDoneAt(double at) {
    if (at < 0) return 0;
    double length = RunLength();
    return length > 0 ? static_cast<int>((at + rounding) / length) : std::max(set.loops, 0);
}

double TweenState::EndOfLoop(double at) {
    const double loop = RunLength() * (set.loopKind == LoopKind::Yoyo ? 2 : 1);
    return loop > 0 ? std::ceil((at - rounding) / loop) * loop : at;
}

TweenState::Moment TweenState::MomentAt(double at) {
    double length = RunLength();
    int lastRun = set.loops == Tween::endless ? std::numeric_limits<int>::max() : std::max(set.loops - 1, 0);
    if (length <= 0) return {.run = set.loops == Tween::endless ? 0 : lastRun, .place = 0};
    // The very end belongs to the last run. With 4 runs of 0.5, time 2 would be run 4, but is run
    // 3 at place 0.5.
    int run = static_cast<int>(std::min<double>(std::floor(at / length), lastRun));
    double place = at - run * length;
    return {run, IsBackwards(run) ? length - place : place};
}

void TweenState::Write(const Moment& moment) {
    if (!change.write) return;
    double length = RunLength();
    // Without a length there is no share to work out, so the value jumps to where the run would
    // end.
    double share = length > 0 ? moment.place / length : IsBackwards(moment.run) ? 0 : 1;
    const double done =
        set.curve ? set.curve->At(static_cast<float>(share)) : Eased(set.ease, static_cast<float>(share));
    glm::dvec4 value = glm::mix(change.from, change.to, done);
    if (set.loopKind == LoopKind::Incremental) value += (change.to - change.from) * static_cast<double>(moment.run);
    change.write(value);
}

void TweenState::Walk(const Moment& next) {
    double length = RunLength();
    while (now.run != next.run && !hasEnded) {
        bool isForward = next.run > now.run;
        // A forward run ends at its length and a Yoyo's backward run at 0; walking back through
        // time swaps the two.
        double end = isForward != IsBackwards(now.run) ? length : 0;
        WalkParts(now.place, end);
        if (hasEnded) return;
        now = {.run = now.run + (isForward ? 1 : -1), .place = end};
        // The next Yoyo run begins where this one ended, so its parts need no reset.
        if (set.loopKind == LoopKind::Yoyo) continue;
        if (isForward) {
            Rewind();
        } else {
            // Going back, the earlier run is entered at its end, so its parts are first brought
            // there.
            WalkParts(notBegun, length);
            now.place = length;
        }
    }
    // The new place is stored before the parts run, so their callbacks find it up to date.
    WalkParts(std::exchange(now.place, next.place), next.place);
}

void TweenState::WalkParts(double from, double to) {
    auto go = [&](std::size_t index) {
        if (parts[index].call) return parts[index].call();
        TweenState* tween = parts[index].tween.Get();
        if (tween) tween->GoTo(to - parts[index].start - tween->set.delay);
    };
    if (to >= from) {
        for (std::size_t i = 0; i < parts.size() && parts[i].start <= to && !hasEnded; ++i) {
            // The place left behind is excluded and the one reached is included, so a call at 1
            // runs on the way from 0.5 to 1 but not again from 1 to 1.5.
            if (parts[i].end > from) go(i);
        }
    } else {
        // Later parts go first, so where several change the same value the earliest has the last
        // word.
        for (std::size_t i = parts.size(); i-- > 0 && !hasEnded;) {
            if (parts[i].end >= to && parts[i].start < from) go(i);
        }
    }
}

void TweenState::Rewind() {
    now = {.run = now.run, .place = notBegun};
    for (std::size_t i = parts.size(); i-- > 0;) {
        TweenState* tween = parts[i].tween.Get();
        // A tween that hasn't started has no beginning to write back.
        if (!tween || !tween->hasStarted) continue;
        tween->time = notBegun;
        if (tween->parts.empty()) {
            tween->Write({.run = 0, .place = 0});
        } else {
            tween->Rewind();
            tween->now.run = 0;
        }
    }
}

void TweenState::Add(Part part) {
    lastStart = part.start;
    set.seconds = std::max(set.seconds, static_cast<float>(part.end));
    // Parts with the same start keep the order in which they were added.
    auto place = std::ranges::upper_bound(parts, part.start, {}, &Part::start);
    parts.insert(place, std::move(part));
}

void TweenState::AddTween(double start, TweenState& tween) {
    tween.isPart = true;
    // The end is worked out now, so delay, loops and length must be set before the tween is added.
    Add({.start = start, .end = start + tween.set.delay + tween.Length(), .tween = &tween});
}

} // namespace engine
