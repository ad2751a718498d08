#pragma once
#include "engine/data/DateTime.h"
#include "game/core/TypeEventAttendance.h"

#include <cstdint>

namespace game {

/// One of the running events that the game lists, by the device's calendar.
struct IDataApiEventGame {
    virtual ~IDataApiEventGame() = default;
    virtual engine::DateTime StartDate() const = 0;
    virtual engine::DateTime EndDate() const = 0;
};

/// Base of the events that are played from one moment to another, by the server's clock.
struct TimedEventData : IDataApiEventGame {
    bool IsStarted() const; // and not over yet; its last second belongs to it
    bool IsEnded() const;
    TypeEventAttendance TypeAttendance() const;
    engine::DateTime StartDate() const override;
    engine::DateTime EndDate() const override;

protected:
    // Unix seconds
    virtual std::int64_t StartTime() const = 0;
    virtual std::int64_t EndTime() const = 0;
    virtual bool IsJoined() const { return false; }
};

} // namespace game
