#pragma once
#include "engine/core/Task.h"
#include "engine/data/DateTime.h"
#include "engine/data/OrderedMap.h"
#include "game/core/time/ServiceTime.h"
#include "game/core/time/TimeUtil.h"

#include <chrono>
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

namespace game {

/// Times for countdowns and calendars. All numbers are seconds, those of moments since 1970.
class ExtensionTime {
public:
    static std::int64_t ToUnixTimeSeconds(engine::DateTime time) { return TimeUtil::ToTimestampSeconds(time); }
    /// What the device's calendar and clock show at that moment.
    static engine::DateTime TimeSecondsToLocalDateTime(std::int64_t seconds);
    static engine::DateTime UnixTimeStampToDateTime(double seconds);

    // By the server's clock. Its day turns at midnight UTC, wherever the player is.
    static std::int64_t GetUtcNowTimestamp() { return ServiceTime::CurrentUnixTime(); }
    static std::int64_t SecondsToNextDay();
    static float GetUtcDailyRefreshTime() { return static_cast<float>(SecondsToNextDay()); }

    /// Minutes, seconds and milliseconds: 01:05:250.
    static std::string SecondToString(float seconds);
    /// Hours, minutes and seconds without whole days: 01:02:05.
    static std::string CalculateRefreshTime(float seconds);

    /// Lets an `ItemTimer` count down to a moment.
    template <class Timer>
    static void SetDurationToEndTime(Timer& timer, std::int64_t endTime) {
        timer.SetDuration(endTime - ServiceTime::CurrentUnixTime());
    }
    template <class Timer>
    static void SetDurationToStartTime(Timer& timer, std::int64_t startTime) {
        SetDurationToEndTime(timer, startTime);
    }

    /// Time left by the server's clock, which is asked anew. Fails with the request.
    static engine::Task<std::chrono::seconds> CalculateTimeEndWithUtcNow(std::int64_t endTime);
    static engine::Task<std::chrono::seconds> CalculateTimeEndWithUtcNow(engine::DateTime endTime) {
        return CalculateTimeEndWithUtcNow(ToUnixTimeSeconds(endTime));
    }

    /// Runs of days that follow each other in the list, by their first day: 1, 2, 3, 5, 6, 9 is {1: 3, 5: 2, 9: 1}.
    static engine::OrderedMap<int, int> FindContinuousDayDict(const std::vector<int>& days);

    /// Whether the day lies in the server's current week and year. Weeks begin on Sunday, as those of `ServiceTime` do.
    static bool IsDateInWeek(engine::DateTime eventDate, std::string_view eventId = {});
};

} // namespace game
