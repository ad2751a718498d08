#pragma once
#include "engine/core/Task.h"
#include "engine/data/DateTime.h"

#include <chrono>
#include <cstdint>

namespace game {

/// The game server's clock, which decides what is open, over or of today. It is read when the game starts, at each
/// login, when a day turns and when the game comes back to the foreground, and counted on in whole real seconds
/// between. Until the server has been reached once, it shows the device's time.
class ServiceTime {
public:
    static engine::Task<> Init() { return Refresh(); }
    static engine::Task<> Refresh();

    static engine::DateTime CurrentTime();
    static std::int64_t CurrentUnixTime(); // seconds
    /// The device's clock, in UTC. It may be days off, so it is only good for stamps that no server compares.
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
