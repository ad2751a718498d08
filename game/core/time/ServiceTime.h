#pragma once
#include "engine/core/Task.h"
#include "engine/data/DateTime.h"

#include <chrono>
#include <cstdint>

namespace game {

/// The game server's clock: read when the game starts and when it comes back to the foreground, counted on in whole
/// real seconds between. Without the server it runs on the device's time.
class ServiceTime {
public:
    /// To be awaited before anything asks for the time.
    static engine::Task<> Init() { return Refresh(); }
    static engine::Task<> Refresh();

    static engine::DateTime CurrentTime();
    static std::int64_t CurrentUnixTime(); // seconds
    /// The device's clock, in UTC.
    static engine::DateTime LocalTime();

    static engine::DateTime TodayAtMidnight();
    static engine::DateTime NextDayAtMidnight() { return TodayAtMidnight() + std::chrono::days(1); }
    /// Monday of this week; a Sunday already belongs to the week that it precedes.
    static engine::DateTime FirstDayOfWeek();
    static engine::DateTime LastDayOfWeek() { return FirstDayOfWeek() + std::chrono::days(6); }
    static engine::DateTime NextDayOfWeek() { return FirstDayOfWeek() + std::chrono::days(7); }

    static constexpr int TotalSecondsInDay = 86400;
};

} // namespace game
