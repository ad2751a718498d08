/*
 * Answers questions about time from the operating system, keeping no state between calls.
 */
#include "engine/core/Clock.h"

#include <ctime>

namespace engine {

Clock::Utc SystemClock::UtcNow() const {
    return std::chrono::time_point_cast<std::chrono::microseconds>(std::chrono::system_clock::now());
}

std::chrono::microseconds SystemClock::Uptime() const {
    std::timespec time{};
    // Unlike CLOCK_MONOTONIC, this clock counts suspended time. Nanoseconds are cut to whole
    // microseconds: 1999 gives 1.
    clock_gettime(CLOCK_BOOTTIME, &time);
    return std::chrono::seconds(time.tv_sec) + std::chrono::microseconds(time.tv_nsec / 1000);
}

std::chrono::seconds SystemClock::LocalOffset(Utc moment) const {
    std::time_t time = std::chrono::system_clock::to_time_t(moment);
    std::tm local{};
    localtime_r(&time, &local);
    // Positive east of UTC and including daylight saving: 7200 for UTC+2.
    return std::chrono::seconds(local.tm_gmtoff);
}

} // namespace engine
