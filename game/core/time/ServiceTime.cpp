#include "game/core/time/ServiceTime.h"

#include "engine/core/App.h"
#include "game/core/FactoryApi.h"
#include "game/core/time/IServerClock.h"
#include "game/core/time/TimeUtil.h"

#include <stdexcept>

using namespace std::chrono;

namespace game {
namespace {

struct Reading {
    engine::DateTime serverTime = engine::minDateTime;
    microseconds takenAt{};
};
const engine::PerApp<Reading> lastReading;

// Not the time of the frames, which a stall or the device's sleep would leave behind.
microseconds Uptime() {
    return engine::App::Current().GetClock().Uptime();
}

engine::Task<engine::DateTime> GetServerTime() {
    try {
        co_return TimeUtil::ToDateTimeFromSeconds(co_await IServerClock::Read());
    } catch (const std::exception&) {
        co_return ServiceTime::LocalTime();
    }
}

} // namespace

engine::Task<std::int64_t> IServerClock::Read() {
    const auto clock = FactoryApi::Get<IServerClock>(ApiType::Common);
    if (!clock) throw std::logic_error("no client knows the server's time");
    co_return co_await clock->GetTime();
}

engine::Task<> ServiceTime::Refresh() {
    engine::DateTime serverTime = co_await GetServerTime();
    *lastReading = {serverTime, Uptime()};
}

engine::DateTime ServiceTime::CurrentTime() {
    // Rounded first: frames of a virtual clock add up to a hair less than whole seconds.
    return lastReading->serverTime + floor<seconds>(round<milliseconds>(Uptime() - lastReading->takenAt));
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
