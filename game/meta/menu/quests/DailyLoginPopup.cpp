/*
 * Shows the calendar of login gifts, claims a day when its cell is pressed and counts down to the
 * next day. Open fetches the data before it hands the window its properties. Later changes go
 * through ShowKnownDays, which replaces those properties and calls OnPropertiesSet again, so
 * opening, claiming and refreshing fill the cells by the same path. That path works out
 * currentDayInWeek first, because the cells and the click handler compare their days with it.
 */
#include "game/meta/menu/quests/DailyLoginPopup.h"

#include "engine/data/TextFormat.h"
#include "game/backend/core/APIManager.h"
#include "game/backend/core/Failures.h"
#include "game/core/time/ExtensionTime.h"
#include "game/meta/menu/hub/MenuRoutes.h"
#include "game/session/APIData.h"
#include "game/session/DailyRewardViewModel.h"
#include "game/session/DayViewModel.h"
#include "game/ui/SpecialExtensionUI.h"
#include "game/ui/panels/ToastNew.h"

#include <algorithm>

using namespace engine;

namespace game {
namespace {

Task<> ClaimCalendarDay(int day) {
    Prizes prizes;
    {
        ApiLoading loading;
        // The prizes come from the answer to the claim, not from what the calendar listed.
        prizes = PrizesIn((co_await ClaimLoginGift(day)).data.rewards);
    }
    PresentPrizes(prizes);
    // Started but not awaited, so the calendar can be refilled while the reload is still running.
    Start(ReloadAfterClaim(prizes));
}

} // namespace

// A day

void DailyItem::OnCreated() {
    button->onClick.Add(this, [this] {
        if (const auto action = onClick) action(); // a copy: filling the cell replaces it
    });
}

void DailyItem::SetData(const DailyRewardItemInfo& info, int currentDayInWeek, bool showNextTime) {
    textDaily->text = FormatText(textDailyFormat, info.day);
    highlightObject->SetActive(info.day == currentDayInWeek);
    claimHint->SetActive(info.canClaim && !info.claimed);
    info.prize.ShowIn(*rewardItem, info.claimed);
    if (clockHolder) clockHolder->SetActive(showNextTime);
}

void DailyItem::ShowClock(std::int64_t seconds) {
    // Whole minutes only: 3725 seconds give 3725 / 3600 = 1 and 62 % 60 = 2, shown as "1h 2m".
    if (textClock) textClock->text = fmt::format("{}h {}m", seconds / 3600, seconds / 60 % 60);
}

// The calendar

Task<> DailyLoginPopup::Open(MenuRequest request) {
    {
        // The loading screen ends with these braces, before the window is opened.
        ApiLoading loading;
        co_await APIManager::Data().DailyRewardViewModel->GetDailyRewardData();
    }
    auto properties = std::make_shared<DailyLoginPopupProperties>();
    properties->dailyLoginData = KnownLoginDays();
    request.Open(properties);
}

int DailyLoginPopup::GetCurrentDayInWeek(const LoginDays& days) {
    int current = 0;
    for (const DayRewardData& day : days) {
        // Unequal flags mean that exactly one is set. With days 1 and 2 claimed, 3 claimable and 4
        // neither, the result is 3, whatever the order of the list.
        if (day.claimed != day.can_claim) current = std::max(current, day.day);
    }
    return current;
}

DailyRewardItemInfo DailyLoginPopup::GetDailyItemInfo(const DayRewardData& day) {
    DailyRewardItemInfo info{.day = day.day, .claimed = day.claimed, .canClaim = day.can_claim};
    const Prizes prizes = PrizesOf(day);
    // The kinds form the outer loop, so rank beats position: PrizesOf puts equipment before items,
    // yet an item wins here. With none of the three, the prize keeps its default.
    for (TypeResource kind : {TypeResource::Hero, TypeResource::NormalItem, TypeResource::Equipment}) {
        const auto first = std::ranges::find(prizes, kind, &Prize::kind);
        if (first == prizes.end()) continue;
        info.prize = *first;
        break;
    }
    return info;
}

void DailyLoginPopup::AddListeners() {
    btnClose->onClick.Add(this, &DailyLoginPopup::UI_Close);
    onNewDay->Add(this, &DailyLoginPopup::ShowKnownDays);
}

void DailyLoginPopup::OnPropertiesSet() {
    currentDayInWeek = GetCurrentDayInWeek(Properties().dailyLoginData);
    UpdateItems();
    auto showClocks = [this](std::int64_t left) {
        // Every cell gets the time, but only the one whose clockHolder is active shows it.
        for (const Ref<DailyItem>& cell : dailyItems) cell->ShowClock(left);
    };
    untilNextDay.Start(Countdown::In(ExtensionTime::SecondsToNextDay()), showClocks);
}

void DailyLoginPopup::UpdateItems() {
    // A copy is sorted, so the properties keep their order and the pointer to today, which points
    // into them, stays valid.
    LoginDays days = Properties().dailyLoginData;
    std::ranges::stable_sort(days, {}, &DayRewardData::day);
    const DayRewardData* today = GetDayRewardData(currentDayInWeek);
    for (std::size_t i = 0; i < dailyItems.size(); i++) {
        DailyItem& cell = *dailyItems[i];
        cell.GetObject().SetActive(i < days.size());
        if (i >= days.size()) continue;
        const int day = days[i].day;
        // With day 3 claimed as the current one, day 4 shows the clock. While day 3 is still
        // claimable, no cell does.
        const bool isAwaited = today && today->claimed && day == currentDayInWeek + 1;
        cell.SetData(GetDailyItemInfo(days[i]), currentDayInWeek, isAwaited);
        // Captures the day's number and not its position, as the two need not agree.
        cell.onClick = [this, day] { Start(OnDailyItemClicked(day)); };
    }
    days.empty() ? state->ShowEmpty("There are no gifts right now") : state->Hide();
}

const DayRewardData* DailyLoginPopup::GetDayRewardData(int day) const {
    const LoginDays& days = Properties().dailyLoginData;
    const auto found = std::ranges::find(days, day, &DayRewardData::day);
    return found == days.end() ? nullptr : &*found;
}

Task<> DailyLoginPopup::OnDailyItemClicked(int day) {
    const DayRewardData* entry = GetDayRewardData(day);
    // The entry points into the properties, which ShowKnownDays replaces, so it must not be used
    // after the claim.
    if (entry && IsClaimable(*entry)) {
        if (co_await Shown(ClaimCalendarDay(day))) ShowKnownDays();
    } else if (day > currentDayInWeek) {
        // Only days after the current one get this hint; a press on an earlier day that cannot be
        // claimed does nothing.
        ToastNew::Show("Receive in next day", 1.5f);
    }
}

void DailyLoginPopup::ShowKnownDays() {
    Properties().dailyLoginData = KnownLoginDays();
    OnPropertiesSet();
}

// Shows no loading screen of its own, since the refresher runs it too; AutoRefreshView adds one.
Task<> DailyLoginPopup::RefreshView() {
    co_await APIManager::Data().DailyRewardViewModel->GetDailyRewardData();
    ShowKnownDays();
}

Task<> DailyLoginPopup::AutoRefreshView() {
    co_await Shown(Launch(*this, [this]() -> Task<> {
        ApiLoading loading;
        co_await RefreshView();
    }));
}

} // namespace game
