/*
 * Lists the monster-defeat events and keeps each row in step with the start and end of its event.
 * The window takes the events from the view model and fills one row for each; a row asks the
 * server for the time, derives its state from it and, for a joined event, loads the player's own
 * place. When a row's countdown ends, it calls `OnRefreshData`, and the window reloads its rows in
 * the next frame. Changes that arrive while the window is inactive are only noted and are caught
 * up in `OnUncovered`.
 */
#include "game/meta/events/monsters/MonsterDefeatWindow.h"

#include "engine/core/Loop.h"
#include "engine/data/Letters.h"
#include "game/backend/clients/APIGame.h"
#include "game/backend/core/APIManager.h"
#include "game/backend/core/Failures.h"
#include "game/backend/models/AccountModels.h"
#include "game/core/extensions/ExtensionString.h"
#include "game/core/time/ServiceTime.h"
#include "game/meta/events/monsters/MonsterDefeatLeaderboardPopup.h"
#include "game/meta/events/monsters/MonsterLeaderboardPopup.h"
#include "game/session/APIData.h"
#include "game/session/MonsterDefeatViewModel.h"
#include "game/session/SpecialExtensionGame.h"
#include "game/ui/popups/ConfirmPopup.h"

using namespace engine;

namespace game {

// A row

void ItemUIMonsterDefeatOld::OnCreated() {
    btnJoin->onClick.Add(this, &ItemUIMonsterDefeatOld::OnClickJoin);
    btnGuide->onClick.Add(this, &ItemUIMonsterDefeatOld::OnClickGuide);
    btnLeaderboard->onClick.Add(this, &ItemUIMonsterDefeatOld::OnClickOpenLeaderboard);
    btnResult->onClick.Add(this, &ItemUIMonsterDefeatOld::OnClickOpenLeaderboard);
}

void ItemUIMonsterDefeatOld::LoadData(int slotIndex, const Hunt& hunt) {
    slot = slotIndex;
    event = hunt;
    // Stopped here because the new countdown starts only after the server has answered. Until then
    // the old one would go on writing its time and could ask for a reload.
    countdown.Stop();
    content->SetActive(false);
    // An event named "Tiger Defeat" is titled "Tiger".
    txtMapTask->text = ReplaceAll(event->EventName, " Defeat", "");
    txtJoinInfo->text = event->ShortDescription;
    txtGuideInfo->text = event->LongDescription;
    objUserInfo->SetActive(false);
    Start(Load(loads.Restart()));
}

Task<> ItemUIMonsterDefeatOld::Load(CancelToken cancel) {
    // If the request fails, the row falls back on the local service time instead of staying blank.
    const auto now = co_await Logged(API::APIGame->GetUtcTime()).Within(cancel);
    content->SetActive(true);
    ShowState(now ? *now : ServiceTime::CurrentUnixTime());
    // Has to follow `ShowState`, which sets the flag. A failure here costs only the player's own
    // place, not the row.
    if (_isRegisteredEvent) co_await Logged(LoadLeaderboard(cancel));
}

// Both ends of the event belong to it. With a start of 100 and an end of 200, it is still to come
// at 99, runs from 100 to 200 and has ended at 201.
void ItemUIMonsterDefeatOld::ShowState(std::int64_t now) {
    const bool hasStarted = now >= event->DateTimeStart;
    _isEndEvent = hasStarted && now > event->DateTimeEnd;
    _isRegisteredEvent = hasStarted && event->IsJoinedEvent();
    const bool isRunning = hasStarted && !_isEndEvent;

    portrait->Show(event->MonsterID, slot);
    portrait->SetRevealed(hasStarted);
    objIconQuestMark->SetActive(!hasStarted);
    btnGuide->GetObject().SetActive(hasStarted);
    // Reads `_isRegisteredEvent`, so the flags above must be set first.
    ShowGuide(false);
    btnJoin->interactable = isRunning;
    txtBtnJoinDisActive->text = isRunning ? "Join" : hasStarted ? "The event has ended" : "Coming soon";
    objContainerMode->SetActive(_isRegisteredEvent && !_isEndEvent);
    objEndMode->SetActive(_isEndEvent);

    lbTime->text = hasStarted ? "End in:" : "Start in:";
    lbTime->GetObject().Parent()->SetActive(!_isEndEvent);
    if (!hasStarted) CountDown(event->DateTimeStart - now, 0);
    if (isRunning) CountDown(event->DateTimeEnd - now, 1); // it still runs in the second of its end
}

// Runs `lastSecond` longer than `seconds` but leaves that out of the time shown. With an end at
// 200 and the time at 190, it runs for 11 seconds, shows 10 down to 0 and ends at 201. Ending at
// 200 would reload the row while its event still counts as running. For a start nothing is added,
// since the event runs from that very second.
void ItemUIMonsterDefeatOld::CountDown(std::int64_t seconds, std::int64_t lastSecond) {
    auto show = [this, lastSecond](std::int64_t left) { txtTime->text = ExtensionString::ToTime(left - lastSecond); };
    countdown.Start(Countdown::In(seconds + lastSecond), show, OnRefreshData);
}

void ItemUIMonsterDefeatOld::ShowGuide(bool isShown) {
    contentEmpty->SetActive(isShown);
    objBarJoin->SetActive(!isShown && !_isRegisteredEvent);
    objIconGuide->SetActive(!isShown);
    objIconCloseGuide->SetActive(isShown);
}

Task<> ItemUIMonsterDefeatOld::LoadLeaderboard(CancelToken cancel) {
    const auto own = co_await FetchOwnHuntRow(event->EventID).Within(cancel);
    // Without a row of the player's own, the user info stays hidden.
    if (!own) co_return;
    const auto me = SpecialExtensionGame::MyInfoData();
    objUserInfo->SetActive(true);
    itemSlotRank->LoadRank(own->rank);
    txtUserName->text = ExtensionString::Truncate(me->GetName(), longestPlayerName);
    ShowPlayerAvatar(*imgAvatar, me->extra_data ? me->extra_data->avatar_code : "");
    ShowKills(*iconMonster, *txtKillValue, KillsIn(*own));
}

void ItemUIMonsterDefeatOld::OnClickJoin() {
    if (SpecialExtensionGame::IsGuest()) return;
    // Keeps a copy of the id and not the row, which may show another event or be gone by the time
    // the player confirms.
    auto join = [id = event->EventID] {
        Start(JoinHunt(id, "You have successfully accepted the Jungle Defeat mission"));
    };
    SpecialExtensionUI::ShowConfirm({.message = "Are you sure you want to join the " + event->EventName + " mission",
                                     .title = "Notice",
                                     .textConfirm = "Join",
                                     .onConfirm = join,
                                     .isShowCancel = true});
}

void ItemUIMonsterDefeatOld::OnClickOpenLeaderboard() {
    auto record = std::make_shared<MonsterLeaderboardPopupProperties>();
    record->data = event;
    record->endTime = event->DateTimeEnd;
    // Picks the part that the popup shows: the result after the end, the running board before it.
    record->isResult = _isEndEvent;
    SpecialExtensionUI::ShowAfPopup(UINameType::MonsterLeaderboardPopup, std::move(record));
}

// The window

Task<> MonsterDefeatWindow::OpenMonsterDefeat(MenuRequest request) {
    {
        ApiLoading loading;
        co_await FetchHunts();
    }
    request.Open(std::make_shared<MonsterDefeatWindowProperties>());
}

void MonsterDefeatWindow::OnSetProperties(MonsterDefeatWindowProperties&) {
    APIManager::Data().VmMonsterDefeat->VmListMonsterDefeat->Bind(this, "Value", [this] { OnEventsChanged(); });
}

void MonsterDefeatWindow::OnUncovered() {
    BaseMainMenuWindow::OnUncovered();
    if (std::exchange(isStale, false)) OnEventsChanged();
}

void MonsterDefeatWindow::OnEventsChanged() {
    // An inactive window does not rebuild its rows; the flag makes `OnUncovered` do it.
    isStale = !IsActive();
    if (isStale) return;
    if (!APIManager::Data().VmMonsterDefeat->VmListMonsterDefeat->Value().empty()) return InitData();
    // When the list turns empty while rows are on show, those rows stay.
    if (ListData.empty()) state->ShowEmpty("No monsters are hunted right now");
}

// Waiting a frame lets the countdown's callback finish first, because the reload stops and
// restarts that same countdown. Each call cancels the one still waiting, so rows that end together
// cause a single reload.
Task<> MonsterDefeatWindow::ReloadNextFrame(CancelToken cancel) {
    co_await NextFrame(cancel);
    OnEventsChanged();
}

Task<std::vector<Hunt>> MonsterDefeatWindow::LoadData(CancelToken) {
    state->Hide();
    // Sends no request: the view model already holds the events. Each row asks for the time again,
    // which is what moves it to its next state.
    co_return APIManager::Data().VmMonsterDefeat->VmListMonsterDefeat->Value();
}

void MonsterDefeatWindow::FillRow(ItemUIMonsterDefeatOld& row, int index) {
    // Set before `LoadData`, because the countdown that it leads to is given this callback when it
    // starts.
    row.OnRefreshData = [this] { Start(ReloadNextFrame(reloads.Restart())); };
    row.LoadData(index, ListData[index]);
}

} // namespace game
