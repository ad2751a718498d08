#include "game/meta/events/overview/EventCalendar.h"

#include "engine/ui/Layout.h"
#include "game/core/time/ExtensionTime.h"
#include "game/meta/events/EventGameManager.h"
#include "game/session/SpecialExtensionGame.h"
#include "game/ui/lookups/ExtensionUI.h"

#include <cmath>
#include <fmt/format.h>

using namespace engine;

namespace game {

void ItemUIEventCalendar::LoadData(const DataItemEventCalendar& block, const CalendarColumns& columns) {
    typeEvent = block.type;
    rectRowContainer->SetWidth(std::trunc(static_cast<float>(block.dayLength) * columns.width));
    rectRowContainer->anchoredPosition.x = static_cast<float>(columns.week.ColumnOf(block.startDate)) * columns.step;
    txtEventName->text = block.dayLength > 1 ? SpecialExtensionGame::GetEventName(block.type) : "";
    imgEventIcon->GetObject().SetActive(block.visualData != nullptr);
    if (!block.visualData) return;
    imgEventIcon->sprite = block.visualData->icon;
    imgRowColor->color = block.visualData->colorRow;
}

void ItemUIRowEventCalendar::LoadData(const DataRowItemEventCalendar& row, const CalendarColumns& columns) {
    typeEvent = row.type;
    txtRowName->text = SpecialExtensionGame::GetEventName(row.type);
    auto show = [&](const DataItemEventCalendar& block, ItemUIEventCalendar& bar, int) {
        bar.LoadData(block, columns);
    };
    ExtensionUI::FillData<ItemUIEventCalendar>(*blocks, row.listData, show);
}

void EventOverviewPanelCalendar::OnCreated() {
    if (const auto* days = posContainDate->GetComponent<HorizontalLayout>()) {
        distanceToMoveDate = rectFocusDate->Width() + days->spacing;
    }
}

Task<> EventOverviewPanelCalendar::OnFetchData() {
    const DateTime today = ServiceTime::TodayAtMidnight();
    if (std::exchange(builtOn, today) != today) Build();
    co_return;
}

void EventOverviewPanelCalendar::Build() {
    const CalendarWeek week = CalendarWeek::Current();
    ProcessDate(week);
    ShowRows(week);
    // Its days are those of the player's wall calendar.
    const std::int64_t now = ServiceTime::CurrentUnixTime();
    const std::int64_t local = ExtensionTime::ToUnixTimeSeconds(ExtensionTime::TimeSecondsToLocalDateTime(now));
    const std::int64_t passed = local % ServiceTime::TotalSecondsInDay;
    untilMidnight.Start(now + ServiceTime::TotalSecondsInDay - passed, {}, [this] { Build(); });
}

void EventOverviewPanelCalendar::ProcessDate(const CalendarWeek& week) {
    constexpr std::array weekdays{"Sunday", "Monday", "Tuesday", "Wednesday", "Thursday", "Friday", "Saturday"};
    std::chrono::sys_days day = week.First();
    for (SceneObject* header : posContainDate->Children()) {
        const CivilTime date = ToCivil(day);
        day += std::chrono::days(1);
        const auto texts = header->GetAllInChildren<Text>(true);
        if (texts.empty()) continue;
        texts.front()->text = weekdays.at(date.weekday);
        texts.back()->text = fmt::format("{:02}/{:02}", date.day, date.month);
    }
    rectFocusDate->anchoredPosition.x = distanceToMoveDate * static_cast<float>(week.ColumnOf(week.today));
}

void EventOverviewPanelCalendar::ShowRows(const CalendarWeek& week) {
    std::vector<DataRowItemEventCalendar> rows = EventGameManager::Instance().GetListEventCalendar();
    for (DataRowItemEventCalendar& row : rows) {
        const auto style = std::ranges::find(arrRowData, row.type, &EleEventRowIcon::type);
        if (style == arrRowData.end()) continue;
        for (DataItemEventCalendar& block : row.listData) block.visualData = &*style;
    }
    const CalendarColumns columns{.week = week, .width = rectFocusDate->Width(), .step = distanceToMoveDate};
    auto show = [&](const DataRowItemEventCalendar& row, ItemUIRowEventCalendar& view, int) {
        view.LoadData(row, columns);
    };
    ExtensionUI::FillData<ItemUIRowEventCalendar>(*posContainEvent, rows, show);
    objNoEvents->SetActive(rows.empty());
}

} // namespace game
