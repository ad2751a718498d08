/*
 * Lists the login gifts by day and claims the one whose button is pressed. A cell posts its row
 * index, and the panel looks up the day and claims it. It then calls Init with the days now known,
 * which redoes the order, the tab's mark and the empty state together. Claims of days 1, 7 and 14
 * also post an attribution event.
 */
#include "game/meta/menu/quests/DailyRewardPanel.h"

#include "game/backend/core/Failures.h"
#include "game/core/events/AttributionCustomEvents.h"
#include "game/core/events/AttributionEventData.h"
#include "game/meta/shop/rewards/RewardCell.h"
#include "game/ui/SpecialExtensionUI.h"
#include "game/ui/lookups/ExtensionUI.h"

#include <algorithm>

using namespace engine;

namespace game {
namespace {

void AttributionTrackingClaimDailyLogin(int day) {
    if (day == 1) PostAttributionEvent({.eventName = AttributionCustomEvents::FIRST_REDEEM_LOGIN_GIFTS_DAY1});
    if (day == 7) PostAttributionEvent({.eventName = AttributionCustomEvents::FIRST_REDEEM_LOGIN_GIFTS_DAY7});
    if (day == 14) PostAttributionEvent({.eventName = AttributionCustomEvents::FIRST_REDEEM_LOGIN_GIFTS_DAY14});
}

Task<> ClaimListedDay(DayRewardData day) {
    const Prizes prizes = PrizesOf(day);
    {
        ApiLoading loading;
        co_await ClaimLoginGift(day.day);
        // Awaited behind the loading screen, so if it throws, neither the prizes nor the event
        // follow.
        co_await ReloadAfterClaim(prizes);
    }
    PresentPrizes(prizes);
    AttributionTrackingClaimDailyLogin(day.day);
}

} // namespace

void DailyRewardItem::Initialize() {
    btnClaim->onClick.Add(this, [this] { GetContext().OnClaimClick.Post(Index()); });
}

void DailyRewardItem::UpdateContent(const DayRewardData& day) {
    txtDay->SetNumber(day.day);
    ExtensionUI::FillData<RewardCell>(*rewardContainer, PrizesOf(day), [&](const Prize& prize, RewardCell& cell, int) {
        prize.ShowIn(cell, day.claimed);
    });
    btnClaim->GetObject().SetActive(day.can_claim);
    btnClaimed->SetActive(day.claimed);
    // Left for days with neither flag set, such as one still to come.
    btnNotAvailable->SetActive(!day.can_claim && !day.claimed);
}

void DailyRewardPanel::OnCreated() {
    list->GetContext().OnClaimClick.Add(this, [this](int index) { Start(RewardClaimClick(list->Items().at(index))); });
}

void DailyRewardPanel::Init(LoginDays days) {
    // Pairs compare claimed first, and false sorts before true: with day 1 claimed and days 2 and
    // 3 not, the order is 2, 3, 1.
    std::ranges::sort(days, {}, [](const DayRewardData& day) { return std::pair(day.claimed, day.day); });
    tab->SetHaveNotification(std::ranges::any_of(days, IsClaimable));
    days.empty() ? state->ShowEmpty("There are no gifts right now") : state->Hide();
    // Moves the days away, so the checks for the mark and the empty state have to come before it.
    list->UpdateContents(std::move(days));
    list->ReloadData();
}

// Takes the day by value because Init replaces the list's items.
Task<> DailyRewardPanel::RewardClaimClick(DayRewardData day) {
    if (co_await Shown(ClaimListedDay(std::move(day)))) Init(KnownLoginDays());
}

} // namespace game
