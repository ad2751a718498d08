/*
 * Runs the window of the race and survival events and the panels inside it. Opening the window
 * closes its panels, fetches the event's leaderboard into the shared event view model, and then
 * opens one panel: the result for an ended event, the introduction the first time, the leaderboard
 * after that. The fetch has to come first, because the result panel reads the player's row from
 * that shared model. Panels don't close the window themselves; they post `OnClose`, which the
 * window answers by cancelling the pending opening and closing.
 */
#include "game/meta/events/windows/EventWindows.h"

#include "engine/core/Loop.h"
#include "game/backend/core/APIManager.h"
#include "game/backend/core/Failures.h"
#include "game/core/time/ExtensionTime.h"
#include "game/meta/events/core/EventRuns.h"
#include "game/meta/menu/hub/MainMenuWindow.h"
#include "game/meta/shop/cells/ShopPictures.h"
#include "game/session/APIData.h"
#include "game/session/BaseEventViewModel.h"

using namespace engine;

namespace game {
namespace {

BaseEventViewModel& PlayEvents() {
    return *APIManager::Data().EventViewModel;
}

Task<> FetchBoardOf(std::string eventId) {
    ApiLoading loading;
    // Taken before the fetch, because an unchanged pointer afterwards is how a failure is
    // recognised.
    const auto before = PlayEvents().ModelApiEventLeaderboard();
    co_await PlayEvents().GetEventLeaderboard(eventId);
    // A failed fetch is only logged and keeps the board before it, which may be that of another event.
    const auto board = PlayEvents().ModelApiEventLeaderboard();
    if (!board || board == before) throw std::runtime_error("The leaderboard could not be loaded");
}

// The rank is the one from before the claim, while the reward list comes from the board fetched
// after it. The inner scope ends the loading display before the reward appears.
Task<> ClaimAndShowReward(std::shared_ptr<BaseEventModel> event, int rank) {
    {
        ApiLoading loading;
        co_await ClaimEventResult(event);
        co_await PlayEvents().GetEventLeaderboard(event->EventID);
    }
    if (const auto board = PlayEvents().ModelApiEventLeaderboard()) ShowRankReward(board->rewards, rank);
}

} // namespace

// The panels

void BaseEventPanel::OnCreated() {
    if (btnClose) btnClose->onClick.Add(this, [this] { OnClose.Post(); });
}

// `event` and `type` must be set before `OnInit`, which reads them. It runs on every opening, so
// what it sets up must bear being set up again.
void BaseEventPanel::OpenWithParam(std::shared_ptr<BaseEventModel> shown, TypeEventGameName kind) {
    event = std::move(shown);
    type = kind;
    Open();
    OnInit();
}

// Runs to one before the end and adds that one back on the label: with an end of 1000 it counts to
// 999, and 9 left is shown as 10. The panel asks to be closed when the count is over.
void BaseEventPanel::CountDownIn(Text& label) {
    auto show = [label = Ref(&label)](std::int64_t left) { label->text = Countdown::Clock(left + 1); };
    untilEnd.Start(event->DateTimeEnd - 1, show, [this] { OnClose.Post(); });
}

void BaseEventMainPanel::OnCreated() {
    BaseEventPanel::OnCreated();
    // Another hero can change whether the event may be played, so the whole panel is set up again
    // and the two buttons swap if needed.
    eventCondition->onHeroSelected.Add(this, &BaseEventMainPanel::OnInit);
    btnRequirementNotMeet->onClick.Add(this, [this] { ShowHeroCondition(*event); });
    btnLetGo->onClick.Add(this, [this] {
        // The hero check can be skipped because this button is visible only while `CanPlay()`
        // holds; otherwise `btnRequirementNotMeet` stands in its place. The leaderboard panel has
        // no such pair and enforces the check on the tap.
        if (MayEnterEvent(*event, HeroCheck::Skip)) Start(EnterEventRun(event, type));
    });
}

void BaseEventMainPanel::OnInit() {
    using enum RankRewardCells::Share;
    CountDownIn(*txtTimeleft);
    btnLetGo->GetObject().SetActive(event->CanPlay());
    btnRequirementNotMeet->GetObject().SetActive(!event->CanPlay());
    eventCondition->Init(event->GetEventConditionData());
    // Cleared before the early return, so that cells from an earlier setup neither pile up nor
    // stay behind for an event without rewards.
    rewardCells.Clear();
    if (event->rewards.empty()) return;
    const auto order =
        IsSurvival() ? std::array{Trophies, Token, Items, Equipment} : std::array{Trophies, Items, Equipment, Token};
    // The front entry belongs to rank 1, so the panel advertises the best reward there is to win.
    rewardCells.Add(event->rewards.front(), order, *reward, *containerReward);
}

void BaseEventLeaderboardPanel::OnCreated() {
    BaseEventPanel::OnCreated();
    if (btnInfo) btnInfo->onClick.Add(this, [this] { OnInfo.Post(); });
    // The play button is optional. Listeners that don't depend on it belong above this return.
    if (!btnPlay) return;
    btnPlay->onClick.Add(this, [this] {
        if (MayEnterEvent(*event, HeroCheck::Enforce)) Start(EnterEventRun(event, type));
    });
}

void BaseEventLeaderboardPanel::OnInit() {
    CountDownIn(*txtTimeLeft);
    txtProgress->text = "Play " + PlaysLeftText(*event);
    txtCost->text = PlayCostText(*event);
    ShowCurrencyIcon(*imgCost, event->PlayCostItem);
    leaderboardExtraData.IsSurvival = IsSurvival();
    leaderboardExtraData.Init();
}

void BaseEventResultPanel::OnCreated() {
    BaseEventPanel::OnCreated();
    btnClaim->onClick.Add(this, [this] { Start(ClaimListener()); });
}

void BaseEventResultPanel::OnInit() {
    isClaimClick = false;
    const auto board = PlayEvents().ModelApiEventLeaderboard();
    dataEventLeaderboard = board ? board->GetMyLeaderboard() : nullptr;
    // Offered only for an unclaimed event in which the player has a row that counts as a result.
    // Without a loaded board there is no row, and so no button.
    btnClaim->GetObject().SetActive(!event->claimed && dataEventLeaderboard &&
                                    HasResult(*dataEventLeaderboard, IsSurvival()));
    leaderboardExtraData.IsSurvival = IsSurvival();
    leaderboardExtraData.Init();
}

Task<> BaseEventResultPanel::ClaimListener() {
    // The exchange marks the claim as running and ignores further taps until it ends. The row is
    // tested first, so that a missing one returns without leaving the mark set.
    if (!dataEventLeaderboard || std::exchange(isClaimClick, true)) co_return;
    const bool isPaid = co_await Shown(ClaimAndShowReward(event, dataEventLeaderboard->rank));
    if (isPaid || !IsSurvival()) btnClaim->GetObject().SetActive(false);
    isClaimClick = false;
}

void BaseEventInfoPanel::OnCreated() {
    btnClose->onClick.Add(this, [this] { Close(); });
}

// The window

void BaseEventWindow::AddListeners() {
    panelMain->OnClose.Add(this, &BaseEventWindow::CloseClicked);
    panelLeaderboar->OnClose.Add(this, &BaseEventWindow::CloseClicked);
    panelResult->OnClose.Add(this, &BaseEventWindow::CloseClicked);
    panelLeaderboar->OnInfo.Add(this, [this] { panelInfo->Open(); });
}

void BaseEventWindow::OnSetProperties(BaseEventWindowProperties&) {
    panelMain->Close();
    panelLeaderboar->Close();
    panelResult->Close();
    panelInfo->Close();
    // Restarting cancels the opening of an earlier showing, whose late answer could otherwise open
    // a second panel.
    Start(LetgoClicked(openings.Restart()));
}

Task<> BaseEventWindow::LetgoClicked(CancelToken cancel) {
    const auto event = type == TypeEventGameName::SURVIVAL ? PlayEvents().GetSurvival() : PlayEvents().GetRacing();
    if (event && co_await Shown(FetchBoardOf(event->EventID)).Within(cancel)) co_return Init(event);
    co_await NextFrame(cancel); // a window can't close while it is being opened
    CloseClicked();
}

void BaseEventWindow::Init(const std::shared_ptr<BaseEventModel>& event) {
    // Ended events go straight to the result and don't use up the introduction. An event whose end
    // equals the present moment still counts as running.
    if (event->DateTimeEnd < ExtensionTime::GetUtcNowTimestamp()) return panelResult->OpenWithParam(event, type);
    bool& wasIntroduced =
        type == TypeEventGameName::SURVIVAL ? **MainMenuWindow::survivalShowed : **MainMenuWindow::racingShowed;
    // Reads the old flag and sets it in one step: the first opening finds false and shows the main
    // panel, the next finds true and shows the leaderboard. Race and survival have a flag each.
    if (std::exchange(wasIntroduced, true)) return panelLeaderboar->OpenWithParam(event, type);
    panelMain->OpenWithParam(event, type);
}

void BaseEventWindow::OnBackKey() {
    // The info panel lies over the others, so the back key closes it first and the window only on
    // the next press.
    panelInfo->IsActive() ? panelInfo->Close() : CloseClicked();
}

void BaseEventWindow::CloseClicked() {
    // Cancelled before closing, so that a leaderboard still on its way doesn't open a panel in a
    // closed window.
    openings.Cancel();
    UI_Close();
}

} // namespace game
