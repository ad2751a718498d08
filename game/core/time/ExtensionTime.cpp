#include "game/core/time/ExtensionTime.h"

#include "engine/core/App.h"
#include "engine/core/Log.h"
#include "engine/data/Numbers.h"
#include "engine/data/TextFormat.h"
#include "game/core/time/IServerClock.h"

#include <algorithm>
#include <cmath>

using namespace std::chrono;

namespace game {

static engine::DateTime ToLocal(engine::DateTime moment) {
    return moment + engine::App::Current().GetClock().LocalOffset(moment);
}

engine::DateTime ExtensionTime::TimeSecondsToLocalDateTime(std::int64_t seconds) {
    return ToLocal(TimeUtil::ToDateTimeFromSeconds(seconds));
}

engine::DateTime ExtensionTime::UnixTimeStampToDateTime(double seconds) {
    return ToLocal(TimeUtil::ToDateTime(engine::Saturate<std::int64_t>(seconds * 1000)));
}

std::int64_t ExtensionTime::SecondsToNextDay() {
    return ServiceTime::TotalSecondsInDay - ServiceTime::CurrentUnixTime() % ServiceTime::TotalSecondsInDay;
}

std::string ExtensionTime::SecondToString(float seconds) {
    int whole = engine::Saturate<int>(seconds);
    float milliseconds = std::min((seconds - static_cast<float>(whole)) * 1000, 999.0f);
    return engine::FormatText("{0:00}:{1:00}:{2:000}", whole / 60, whole % 60, milliseconds);
}

std::string ExtensionTime::CalculateRefreshTime(float seconds) {
    int whole = engine::Saturate<int>(seconds);
    return engine::FormatText("{0:00}:{1:00}:{2:00}", whole / 3600 % 24, whole / 60 % 60, whole % 60);
}

engine::Task<seconds> ExtensionTime::CalculateTimeEndWithUtcNow(std::int64_t endTime) {
    co_return seconds(endTime - co_await IServerClock::Read());
}

engine::OrderedMap<int, int> ExtensionTime::FindContinuousDayDict(const std::vector<int>& days) {
    engine::OrderedMap<int, int> runs;
    for (std::size_t start = 0, end = 0; start < days.size(); start = end) {
        end = start + 1;
        while (end < days.size() && days[end] == days[end - 1] + 1) end++;
        runs[days[start]] = static_cast<int>(end - start);
    }
    return runs;
}

static sys_days SundayBefore(engine::DateTime time) {
    return floor<days>(time) - days(engine::ToCivil(time).weekday);
}

bool ExtensionTime::IsDateInWeek(engine::DateTime eventDate, std::string_view eventId) {
    engine::DateTime today = ServiceTime::TodayAtMidnight();
    bool isInWeek = SundayBefore(eventDate) == SundayBefore(today) &&
                    engine::ToCivil(eventDate).year == engine::ToCivil(today).year;
    if (eventId.empty()) return isInWeek;

    std::string day = engine::FormatDate(eventDate, "MM/dd/yyyy");
    if (isInWeek) {
        engine::Log::Info("Event {} on {} is within the current week.", eventId, day);
    } else {
        engine::Log::Error("Event {} on {} is NOT within the current week.", eventId, day);
    }
    return isInWeek;
}

} // namespace game
