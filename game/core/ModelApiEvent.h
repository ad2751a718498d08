#pragma once
#include "engine/data/Reflect.h"
#include "game/core/TypeEventAttendance.h"
#include "game/core/time/ServiceTime.h"

#include <cstdint>

namespace game {

/// When an event runs and when it is shown, in Unix seconds.
struct ModelApiEvent {
    std::int64_t date_time_start = 0;
    std::int64_t date_time_end = 0;
    std::int64_t show_time_start = 0;
    std::int64_t show_time_end = 0;
    TypeEventAttendance TypeAttendance{};
    REFLECT(ModelApiEvent, date_time_start, date_time_end, show_time_start, show_time_end, TypeAttendance)

    /// Runs at this moment, its last second included.
    bool IsStarted() const { return date_time_start <= ServiceTime::CurrentUnixTime() && !IsEnded(); }
    bool IsEnded() const { return date_time_end < ServiceTime::CurrentUnixTime(); }
};

} // namespace game
