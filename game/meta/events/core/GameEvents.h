#pragma once
#include "engine/core/Event.h"
#include "engine/core/Task.h"
#include "game/backend/models/IDataApiEventGame.h"
#include "game/core/TypeEventGameName.h"

#include <chrono>
#include <memory>
#include <optional>
#include <vector>

namespace game {

struct EleEventRowIcon;

/// The week that the calendar shows, from Monday to Sunday. Like the dates of events, it is in the device's time zone.
struct CalendarWeek {
    static constexpr int length = 7; // days

    /// By the server's clock.
    static CalendarWeek Current();

    std::chrono::sys_days First() const { return today - (std::chrono::weekday(today) - std::chrono::Monday); }
    std::chrono::sys_days Last() const { return First() + std::chrono::days(length - 1); }
    /// 0 for Monday. Days of other weeks lie below 0 or above 6.
    int ColumnOf(std::chrono::sys_days day) const { return static_cast<int>((day - First()).count()); }

    std::chrono::sys_days today;
};

/// One bar in the calendar.
struct DataItemEventCalendar {
    int dayLength = 0;
    int dayStart = 0; // day of the month of `startDate`
    TypeEventGameName type{};
    const EleEventRowIcon* visualData = nullptr; // set by the calendar panel
    std::chrono::sys_days startDate;
};

struct DataRowItemEventCalendar {
    TypeEventGameName type{};
    std::vector<DataItemEventCalendar> listData;
};

/// One kind of live event: either the event that runs now, or those of this week with their calendar row. Its result
/// check ends with it.
class AGameEvent : public engine::Watched {
public:
    using Record = std::shared_ptr<IDataApiEventGame>;

    virtual ~AGameEvent() = default;

    /// Posted after a result was claimed, so that the events are fetched again.
    static engine::Event<>& OnEventFetched();

    /// The running event. Its result is checked unless a tutorial is on screen.
    template <class Kind>
    static std::unique_ptr<AGameEvent> Running(Record record) {
        std::unique_ptr<AGameEvent> event = std::make_unique<Kind>();
        event->Begin(std::move(record));
        return event;
    }
    /// Those of `records` that run in this week.
    template <class Kind, class Records = std::vector<Record>>
    static std::unique_ptr<AGameEvent> OfWeek(const Records& records = {}) {
        std::unique_ptr<AGameEvent> event = std::make_unique<Kind>();
        event->ParseEventCalendar({records.begin(), records.end()});
        return event;
    }

    std::vector<Record> ListData;
    Record Data;
    std::optional<DataRowItemEventCalendar> DataRowCalendar;

protected:
    explicit AGameEvent(TypeEventGameName type) : type(type) {}

    /// Makes a block of each run of days on which one can play, as far as they lie in the week.
    virtual void ParseEventCalendar(std::vector<Record> records);
    /// Offers the rank reward of an ended event that the player took part in.
    virtual void CheckResult() {}
    DataItemEventCalendar Block(std::chrono::sys_days start, int dayLength) const;

    const TypeEventGameName type;
    const CalendarWeek week = CalendarWeek::Current();

private:
    void Begin(Record record);
};

/// Base of the events with runs of their own.
class GameEventPlayGame : public AGameEvent {
protected:
    using AGameEvent::AGameEvent;

private:
    void CheckResult() override;
    engine::Task<> OfferResult();
};

class GameEventZumboRace final : public GameEventPlayGame {
public:
    GameEventZumboRace() : GameEventPlayGame(TypeEventGameName::ZUMBO_RACING) {}
};

class GameEventSurvival final : public GameEventPlayGame {
public:
    GameEventSurvival() : GameEventPlayGame(TypeEventGameName::SURVIVAL) {}
};

class GameEventMonsterDefeat final : public AGameEvent {
public:
    GameEventMonsterDefeat() : AGameEvent(TypeEventGameName::MONSTER_DEFEAT) {}

private:
    void CheckResult() override;
    engine::Task<> OfferResult();
};

/// The lobby offers its rewards.
class GameEventWorldBoss final : public AGameEvent {
public:
    GameEventWorldBoss() : AGameEvent(TypeEventGameName::WORLD_BOSS) {}
};

/// Its row fills the week.
class GameEventLuckySpin final : public AGameEvent {
public:
    GameEventLuckySpin() : AGameEvent(TypeEventGameName::LUCKY_SPIN) {}

private:
    void ParseEventCalendar(std::vector<Record>) override;
};

} // namespace game
