#include "game/core/time/ServiceTime.h"

#include "engine/core/App.h"
#include "game/core/FactoryApi.h"
#include "game/core/time/IServerClock.h"
#include "game/core/time/TimeUtil.h"

#include <optional>
#include <stdexcept>

using namespace std::chrono;

namespace game {
namespace {

struct Reading {
    engine::DateTime time;
    microseconds takenAt;
    bool isServers = false; // else the device's
};
const engine::PerApp<std::optional<Reading>> lastReading;

// Not the time of the frames, which a stall or the device's sleep would leave behind.
microseconds Uptime() {
    return engine::App::Current().GetClock().Uptime();
}

} // namespace

engine::Task<std::int64_t> IServerClock::Read() {
    const auto clock = FactoryApi::Get<IServerClock>(ApiType::Common);
    if (!clock) throw std::logic_error("no client knows the server's time");
    co_return co_await clock->GetTime();
}

engine::Task<> ServiceTime::Refresh() {
    try {
        const engine::DateTime time = TimeUtil::ToDateTimeFromSeconds(co_await IServerClock::Read());
        *lastReading = {time, Uptime(), true};
    } catch (const std::exception&) {
        // What the server said before still counts, whatever date the device is set to.
        const bool isServers = *lastReading && (*lastReading)->isServers;
        if (!isServers) *lastReading = {LocalTime(), Uptime(), false};
    }
}

engine::DateTime ServiceTime::CurrentTime() {
    if (!*lastReading) return LocalTime();
    // Rounded first: frames of a virtual clock add up to a hair less than whole seconds.
    return (*lastReading)->time + floor<seconds>(round<milliseconds>(Uptime() - (*lastReading)->takenAt));
}

std::int64_t ServiceTime::CurrentUnixTime() {
    return floor<seconds>(CurrentTime()).time_since_epoch().count();
}

engine::DateTime ServiceTime::LocalTime() {
    return engine::App::Current().GetClock().UtcNow();
}

engine::DateTime ServiceTime::TodayAtMidnight() {
    return floor<days>(CurrentTime());
}

engine::DateTime ServiceTime::FirstDayOfWeek() {
    return TodayAtMidnight() + days(1 - engine::ToCivil(CurrentTime()).weekday);
}

} // namespace game
