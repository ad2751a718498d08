#pragma once
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "engine/ui/UiRect.h"
#include "game/meta/events/core/GameEvents.h"
#include "game/meta/events/overview/EventOverviewBasePanel.h"
#include "game/ui/widgets/Countdown.h"

namespace game {

/// How the bars of one kind of event look.
struct EleEventRowIcon {
    TypeEventGameName type{};
    std::string icon;
    engine::Color colorRow;
    REFLECT(EleEventRowIcon, type, icon, colorRow)
};

/// Where the calendar's days lie.
struct CalendarColumns {
    CalendarWeek week;
    float width = 0;
    float step = 0; // from one column to the next
};

/// One bar. It is named when it is longer than a day.
class ItemUIEventCalendar final : public engine::Component {
public:
    engine::Ref<engine::Text> txtEventName;
    engine::Ref<engine::Image> imgEventIcon, imgRowColor;
    engine::Ref<engine::UiRect> rectRowContainer;
    TypeEventGameName typeEvent{};
    REFLECT(ItemUIEventCalendar, txtEventName, imgEventIcon, imgRowColor, rectRowContainer, typeEvent)

    void LoadData(const DataItemEventCalendar& block, const CalendarColumns& columns);
};

/// The bars of one kind of event, below its name.
class ItemUIRowEventCalendar final : public engine::Component {
public:
    engine::Ref<engine::Text> txtRowName;
    engine::Ref<engine::SceneObject> blocks;
    TypeEventGameName typeEvent{};
    REFLECT(ItemUIRowEventCalendar, txtRowName, blocks, typeEvent)

    void LoadData(const DataRowItemEventCalendar& row, const CalendarColumns& columns);
};

/// This week's events, a column for each day. Built once for each showing and day.
class EventOverviewPanelCalendar final : public EventOverviewBasePanel {
public:
    engine::Ref<engine::SceneObject> posContainDate; // a child for each day, with the weekday first and the date last
    engine::Ref<engine::UiRect> rectFocusDate;       // marks today, and is as wide as a column
    engine::Ref<engine::SceneObject> posContainEvent;
    engine::Ref<engine::SceneObject> objNoEvents;
    std::vector<EleEventRowIcon> arrRowData;
    float distanceToMoveDate = 0; // only counts when the days have no layout group
    REFLECT_DERIVED(EventOverviewPanelCalendar, EventOverviewBasePanel, posContainDate, rectFocusDate, posContainEvent,
                    objNoEvents, arrRowData, distanceToMoveDate)

    void OnCreated() override;
    void OnDisabled() override { builtOn = {}; }

private:
    engine::Task<> OnFetchData() override;
    void Build();
    void ProcessDate(const CalendarWeek& week);
    void ShowRows(const CalendarWeek& week);

    engine::DateTime builtOn; // a day of the server's
    Countdown untilMidnight{*this};
};

} // namespace game
