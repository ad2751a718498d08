/*
 * Steps a simulated clock by whole microseconds, carrying the remainder over.
 */
#include "engine/core/VirtualClock.h"

#include <cmath>

namespace engine {

void VirtualClock::Advance(double seconds) {
    double microseconds = seconds * 1e6 + rest;
    double whole = std::floor(microseconds);
    // Frames of 1/60 s step 16666, then 16667.
    rest = microseconds - whole;
    std::chrono::microseconds step(static_cast<long long>(whole));
    now = now.load() + step;
    uptime = uptime.load() + step;
}

} // namespace engine
