/*
 * Runs the check-in calendar: one row for each day of the first event, a countdown to that event's
 * end and the claiming of a day. The popup binds to the list and refills its rows when it changes;
 * each row works out whether its day can be claimed. A tap starts ProcessCheckIn, which asks the
 * server, marks the day, shows the rewards and fetches the list again. Coroutines that wait for
 * the time carry a cancel token, so a reloaded row or closed popup ignores late answers.
 */
#include "game/meta/shop/holiday/LunarCheckInPopup.h"

#include "engine/data/Numbers.h"
#include "game/backend/clients/APIGame.h"
#include "game/backend/core/APIManager.h"
#include "game/backend/core/Failures.h"
#include "game/core/GameItemIDHelper.h"
#include "game/core/time/ExtensionTime.h"
#include "game/meta/heroes/inventory/ReloadBelongings.h"
#include "game/meta/shop/holiday/HolidayRewards.h"
#include "game/session/APIData.h"
#include "game/session/ListHeroViewModel.h"
#include "game/ui/SpecialExtensionUI.h"
#include "game/ui/lookups/ExtensionUI.h"
#include "game/ui/panels/ToastNew.h"

using namespace engine;

namespace game {
namespace {

/// One cell of a day.
struct RewardLunarCheckInModel {
    // Holds a hero's id when isHeroReward is set, else that of an item or a piece of equipment.
    int ItemID = 0;
    int ItemValue = 0;
    int ItemRarity = 0;
    bool isHeroReward = false;
};

std::vector<RewardLunarCheckInModel> CellsOf(const LunarCheckInRewardData& day) {
    std::vector<RewardLunarCheckInModel> cells;
    for (const auto& item : day.ItemRewards) cells.push_back({item.ItemID, item.ItemValue, item.ItemRarity});
    for (const auto& piece : day.EquipmentRewards) {
        cells.push_back({piece.EquipmentID, piece.EquipmentValue, piece.EquipmentRarity});
    }
    // The hero comes last, and is left out if heroId doesn't parse as a number.
    if (const auto hero = ParseNumber<int>(day.heroId)) cells.push_back({.ItemID = *hero, .isHeroReward = true});
    return cells;
}

/// So the calendar is right even if it can't be fetched anew.
void MarkAsClaimed(ViewModel<std::vector<LunarCheckInData>>& list, const std::string& eventId, int claimedDay) {
    // Works on a copy, which SetValue then puts back as a whole.
    auto events = list.Value();
    // The list may have moved on to another event during the request, whose days must not be
    // marked.
    if (events.empty() || events.front().EventId != eventId) return;
    // The |= keeps earlier claims: for a claimedDay of 3, day 3 becomes claimed and day 2 stays as
    // it was.
    for (LunarCheckInRewardData& day : events.front().Rewards) day.IsClaimed |= day.Day == claimedDay;
    list.SetValue(std::move(events));
}

Task<bool> SendCheckIn(std::string eventId, int day) {
    ApiLoading loading;
    co_return co_await API::APIGame->CheckInLunarEvent(std::move(eventId), day);
}

// Takes copies, because it runs on its own and the row it came from may be refilled or closed
// meanwhile.
Task<> ProcessCheckIn(std::string eventId, LunarCheckInRewardData day) {
    const auto session = APIManager::Instance().data;
    const auto isGranted = co_await Reported(SendCheckIn(eventId, day.Day), ToastFailure);
    // Stops on a failed request, which ToastFailure has already reported, on a plain false from
    // the server, and when the login has changed during the wait.
    if (!isGranted.value_or(false) || session != APIManager::Instance().data) co_return;
    MarkAsClaimed(*session->VmListLunarCheckIn, eventId, day.Day);
    RewardCollectedPopupProperties rewards = HolidayRewardsOf(day);
    // HolidayRewardsOf covers items and equipment only, so the hero is added here.
    if (const auto hero = ParseNumber<int>(day.heroId)) rewards.heroes.push_back(*hero);
    RewardCollectedPopup::Open(std::move(rewards));
    co_await Logged(session->VmListLunarCheckIn->Fetch());
    co_await ReloadBelongings();
    if (!day.heroId.empty()) co_await Logged(session->VmListHero->ReloadHeroList());
}

} // namespace

// A day

void ItemUICheckInLunar::LoadData(const LunarCheckInRewardData& day) {
    // Stored first, since ShowRewards and CheckClaimed read it.
    _data = day;
    const std::string name = fmt::format("Day {}", day.Day);
    objDaySpecial->SetActive(day.SpecialDay);
    txtDay->text = day.SpecialDay ? "" : name;
    if (day.SpecialDay) txtDaySpecial->text = name;
    // The flag serves as index: 0 is the ordinary frame, 1 the special one, so both lists need two
    // entries.
    imgFrame->style = arrSprNormalFrame.at(day.SpecialDay);
    imgFrameActive->style = arrSprActiveFrame.at(day.SpecialDay);
    ShowRewards();
    CheckClaimed();
}

void ItemUICheckInLunar::ShowRewards() {
    auto show = [this](const RewardLunarCheckInModel& reward, RewardCell& cell, int) {
        // Tested before the id checks, because a hero's id is told apart by the flag alone.
        if (reward.isHeroReward) {
            cell.InitBigHero(reward.ItemID);
        } else if (GameItemIDHelper::IsEquipmentId(reward.ItemID)) {
            cell.InitEquip(reward.ItemID, reward.ItemRarity);
        } else if (GameItemIDHelper::IsGameItemId(reward.ItemID)) {
            cell.InitGameItem(reward.ItemID, reward.ItemValue);
        } else {
            cell.ResetOb();
        }
        cell.SetClaim(_data.IsClaimed);
    };
    ExtensionUI::FillData<RewardCell>(*posReward, CellsOf(_data), show);
}

void ItemUICheckInLunar::CheckClaimed() {
    // Ends the previous check and countdown, so that two of them never write to the same row.
    Clear();
    const bool isNext = _data.CanClaim && !_data.IsClaimed;
    btnClick->interactable = isNext;
    objNotify->SetActive(isNext);
    objBarTime->SetActive(false);
    // A day that was already open stays open during the new check; one that is claimed or not yet
    // next loses the flag.
    isReachClaimTime = isReachClaimTime && isNext;
    if (isNext) Start(Logged(CheckClaimTime(checking.Restart())));
}

Task<> ItemUICheckInLunar::CheckClaimTime(CancelToken cancel) {
    const std::int64_t wait = (co_await ExtensionTime::CalculateTimeEndWithUtcNow(_data.CanClaimAt)).count();
    // The row may have been given another day during the wait, and this answer would then be about
    // the old one.
    if (cancel.IsCancelled()) co_return;
    // A wait of 0 or less opens the day. With 60 left, the bar shows and counts down, and at its
    // end CheckClaimed asks for the time again instead of just setting the flag.
    isReachClaimTime = wait <= 0;
    objBarTime->SetActive(!isReachClaimTime);
    if (isReachClaimTime) co_return;
    untilClaim.Start(
        Countdown::In(wait), [this](std::int64_t left) { txtTime->text = Countdown::Clock(left); },
        [this] { CheckClaimed(); });
}

void ItemUICheckInLunar::Clear() {
    checking.Cancel();
    untilClaim.Stop();
}

void ItemUICheckInLunar::OnClickCheckIn() {
    // The button is active from the moment the day is next, so a tap before its time gets this
    // toast.
    if (!isReachClaimTime) return ToastNew::Show("It's not time to check-in yet!");
    if (OnCheckIn) OnCheckIn(_data);
}

// The calendar

void LunarCheckInPopup::OnPropertiesSet() {
    auto& list = *APIManager::Data().VmListLunarCheckIn;
    // Bound before the fetch, so that the answer reaches ShowDays.
    list.Bind(this, "Value", [this] { ShowDays(); });
    Start(Logged(list.Fetch())); // a hero who has come since is no gift any more
    if (!list.Value().empty()) Start(Logged(CountToEnd(list.Value().front().DateTimeEnd, askingTime.Restart())));
}

void LunarCheckInPopup::ShowDays() {
    const auto& events = APIManager::Data().VmListLunarCheckIn->Value();
    if (events.empty()) return;
    txtTitle->text = "HOLIDAY CHECK-IN";
    // The event's id is captured by value, since the list may be replaced before the player taps.
    auto show = [eventId = events.front().EventId](const LunarCheckInRewardData& day, ItemUICheckInLunar& row, int) {
        row.LoadData(day);
        row.OnCheckIn = [eventId](const LunarCheckInRewardData& chosen) { Start(ProcessCheckIn(eventId, chosen)); };
    };
    ExtensionUI::FillData<ItemUICheckInLunar>(*scrollContent, events.front().Rewards, show);
}

Task<> LunarCheckInPopup::CountToEnd(std::int64_t end, CancelToken cancel) {
    const auto left = co_await ExtensionTime::CalculateTimeEndWithUtcNow(end);
    if (cancel.IsCancelled()) co_return;
    auto onEnd = [this] {
        // The fetch is started before closing. UI_Close then unbinds the popup, so the answer
        // serves whoever else is bound to the list, such as the lobby's panel.
        Start(Logged(APIManager::Data().VmListLunarCheckIn->Fetch()));
        UI_Close();
    };
    untilEnd.Start(
        Countdown::In(left.count()), [this](std::int64_t seconds) { txtTime->text = Countdown::Clock(seconds); },
        onEnd);
}

void LunarCheckInPopup::UI_Close() {
    // The binding, the pending time request and the countdown all lead back to this popup, so they
    // end before the base closes it.
    APIManager::Data().VmListLunarCheckIn->UnBind(this);
    askingTime.Cancel();
    untilEnd.Stop();
    WindowScreen::UI_Close();
}

} // namespace game
