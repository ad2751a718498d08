/*
 * Places an event in time by comparing its two moments with the current Unix time, and turns the
 * same moments into local dates.
 */
#include "game/backend/models/IDataApiEventGame.h"

#include "game/core/time/ExtensionTime.h"

namespace game {

bool TimedEventData::IsStarted() const {
    return StartTime() <= ServiceTime::CurrentUnixTime() && !IsEnded();
}

bool TimedEventData::IsEnded() const {
    return EndTime() < ServiceTime::CurrentUnixTime();
}

// The end is tested first, because IsStarted is false for a finished event too and would make it
// UNAVAILABLE.
TypeEventAttendance TimedEventData::TypeAttendance() const {
    if (IsEnded()) return TypeEventAttendance::ENDED;
    if (!IsStarted()) return TypeEventAttendance::UNAVAILABLE;
    return IsJoined() ? TypeEventAttendance::JOINED : TypeEventAttendance::AVAILABLE_JOIN;
}

engine::DateTime TimedEventData::StartDate() const {
    return ExtensionTime::TimeSecondsToLocalDateTime(StartTime());
}

engine::DateTime TimedEventData::EndDate() const {
    return ExtensionTime::TimeSecondsToLocalDateTime(EndTime());
}

} // namespace game
