#pragma once
#include "engine/core/App.h"

namespace engine {

/// What idle motion goes by: shines, turning rays, living figures and everything else that moves without end and only
/// decorates. It rests while nobody plays, so that a picture which nobody watches needn't be drawn again.
///
/// What repeats then stops at the end of its loop, and `Now` slows to a stop for the rest. Everything goes on from
/// where it stopped. What a player waits for must not go by it.
class IdleClock {
public:
    void Rest();
    void Wake();
    bool IsResting() const { return isResting; }

    /// `Time::Now()` and `Time::UnscaledNow()` without the time spent at rest.
    double Now() const;
    double UnscaledNow() const;

    /// Where in a loop of this length something is that was at `moment`. At rest it stays at the loop's beginning.
    float Advance(float moment, float seconds, float length) const;

private:
    struct Stop {
        double begin = 0;  // of the rest
        double missed = 0; // in all rests before
        double At(double now, bool isResting) const;
    };
    bool isResting = false;
    Stop scaled, unscaled;
};

inline const PerApp<IdleClock> idleClock;

} // namespace engine
