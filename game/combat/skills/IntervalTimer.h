#pragma once

namespace game {

/// Counts down to something that repeats. A new one is due at once.
struct IntervalTimer {
    float interval = 0; // seconds
    float left = 0;

    void Restart() { left = interval; }
    /// True when the time is up; then the next interval begins.
    bool Advance(float deltaTime) {
        left -= deltaTime;
        if (left > 0) return false;
        Restart();
        return true;
    }
};

} // namespace game
