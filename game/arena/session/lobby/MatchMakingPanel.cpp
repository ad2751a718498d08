/*
 * Takes a player from the request for a match into its room. `CheckAndCreateTicket` creates a
 * ticket, adopts a waiting one or goes straight to a running match; `OnFrame` then polls until the
 * match is no longer pending, and `ConnectToMatch` waits for the room. The steps share the ticket
 * in `arenaViewModel` and the flags behind `IsSearching`. Since answers may arrive after the
 * player has left, steps run through `Attempt`, which compares `visit` before and after.
 */
#include "game/arena/session/lobby/MatchMakingPanel.h"

#include "engine/core/Log.h"
#include "engine/core/Loop.h"
#include "engine/core/Time.h"
#include "engine/data/TextFormat.h"
#include "engine/screens/View.h"
#include "game/backend/core/APIManager.h"
#include "game/backend/core/Failures.h"
#include "game/backend/models/HeroModels.h"
#include "game/core/events/AttributionCustomEvents.h"
#include "game/core/events/AttributionEventData.h"
#include "game/core/events/EventManager.h"
#include "game/presentation/loading/ArenaAssetPreloader.h"
#include "game/session/APIData.h"
#include "game/session/ArenaRoomEntry.h"
#include "game/session/ArenaViewModel.h"
#include "game/session/HeroInfoViewModel.h"
#include "game/session/ListHeroViewModel.h"
#include "game/ui/panels/ToastNew.h"

using namespace engine;
using game::ArenaViewModel;

namespace arena {
namespace {

constexpr float ticketPollInterval = 1; // seconds

const game::HeroInfoViewModel& SelectedArenaHero() {
    const auto hero = game::APIManager::Data().VmListHero->SelectedHero();
    if (!hero || !hero->HeroData) throw std::runtime_error("No hero is selected");
    return *hero;
}

std::int32_t GetSelectingHero() {
    return SelectedArenaHero().HeroData->id;
}

std::int32_t GetSelectingWeapon() {
    const auto weapon = SelectedArenaHero().Worn(game::EquipmentType::Weapon);
    if (!weapon) throw std::runtime_error("The hero has no weapon");
    return weapon->id;
}

// The hero and weapon are read inside the coroutine, so a missing one fails this task like a
// refused request and reaches `OnSearchFailed` through `Attempt`.
Task<std::int32_t> RequestTicket(std::shared_ptr<ArenaViewModel> arena) {
    co_return (co_await arena->CreateTicket(GetSelectingHero(), GetSelectingWeapon())).id;
}

/// Unlike `FetchCurrentTicket`, this waits for the server even while another fetch is under way.
Task<> LookUpTicket(std::shared_ptr<ArenaViewModel> arena) {
    arena->ClearTicket();
    co_await arena->GetTicket();
}

/// Deletes the ticket, also one that no poll has seen yet or whose creation is still under way.
Task<> StopFindMatch(std::shared_ptr<ArenaViewModel> arena, std::optional<Task<std::int32_t>> createdTicket) {
    std::optional<std::int32_t> id;
    // Waiting for the id covers an exit while the server is still creating the ticket. If the
    // creation failed, the ticket last seen by a poll is used, and with neither there is nothing
    // to delete.
    if (createdTicket) id = co_await game::Reported(*createdTicket, [](const std::exception&) {});
    if (!id && arena->CurrentTicket) id = arena->CurrentTicket->id;
    if (id) co_await game::Shown(arena->DeleteTicket(*id));
    Log::Info("Quit match making");
}

Task<> ConnectToRoom() {
    // The event is posted only when the room was really entered.
    if (co_await game::EnterArenaRoom(game::ArenaTextNoteLoader::LoadArenaLoadingNotes())) {
        game::PostAttributionEvent({game::AttributionCustomEvents::START_ARENA_MODE});
    }
}

} // namespace

void MatchMakingPanel::OnShown() {
    hasBetting = game::EventManager::GetData<FindMatchData>(ArenaAction::FindMatch).hasBetting;
    buttonExit->onClick.Add(this, &MatchMakingPanel::OnQuitMatchMaking);
    arenaViewModel = game::APIManager::Data().ArenaViewModel;
    // Cleared for every showing, or `IsSearching` would still follow the outcome of the last
    // search.
    isMatchFound = isFindingMatch = hasError = knowsOfQueue = false;
    findMatchTime = 0;
    ShowSearchTime();
    ShowPlayerCount(0, 0);
    buttonExit->GetObject().SetActive(true);
    Start(CheckAndCreateTicket());
}

void MatchMakingPanel::OnHidden() {
    // Also counts a closing that didn't come from the exit button, so that steps under way find a
    // changed `visit` and stop.
    ++visit;
    createdTicket.reset();
    if (buttonExit) buttonExit->onClick.Remove(this, &MatchMakingPanel::OnQuitMatchMaking);
}

bool MatchMakingPanel::TakeBack() {
    if (buttonExit->GetObject().IsActive()) OnQuitMatchMaking();
    return true;
}

// Searching

Task<> MatchMakingPanel::CheckAndCreateTicket() {
    // The ticket of the last search must be gone first, or this one would adopt it.
    if (!co_await Attempt(leaving, &MatchMakingPanel::OnSearchFailed)) co_return;
    if (!co_await Attempt(LookUpTicket(arenaViewModel), &MatchMakingPanel::OnSearchFailed)) co_return;
    const auto ticket = arenaViewModel->CurrentTicket;
    if (!ticket) {
        Start(StartFindMatch());
    } else if (ticket->IsMatchHappening()) {
        // Keeps `IsSearching` false, so `OnFrame` doesn't poll while the room is loading.
        isMatchFound = true;
        Start(ConnectToRoom());
    } else {
        // A ticket that still waits is adopted: setting the flag is enough for `OnFrame` to start
        // polling it.
        isFindingMatch = true;
    }
}

Task<> MatchMakingPanel::StartFindMatch() {
    isFindingMatch = true;
    co_await Attempt(CreateTicket(), &MatchMakingPanel::OnSearchFailed);
}

Task<> MatchMakingPanel::CreateTicket() {
    // Kept in a member while it is awaited, so that `OnQuitMatchMaking` can pass it on and the
    // ticket's id isn't lost.
    createdTicket = RequestTicket(arenaViewModel);
    co_await *createdTicket;
}

void MatchMakingPanel::OnFrame() {
    if (!IsSearching()) return;
    findMatchTime += static_cast<std::int32_t>(Time::Delta() * 1000);
    // Stopping at exactly 0 is what makes the comparison with 0 below reliable.
    fetchMatchTime = std::max(fetchMatchTime - Time::Delta(), 0.0f);
    ShowSearchTime();
    if (fetchMatchTime == 0) Start(FetchTicket());
}

Task<> MatchMakingPanel::FetchTicket() {
    const bool isFetched = co_await Attempt(arenaViewModel->FetchCurrentTicket(), &MatchMakingPanel::OnSearchFailed);
    fetchMatchTime = ticketPollInterval;
    const auto ticket = arenaViewModel->CurrentTicket;
    // The search may have ended during the fetch, through an exit, a failure or another poll that
    // found the match first. Without this check `ConnectToMatch` could be started twice.
    if (!isFetched || !IsSearching() || !ticket || !ticket->match) co_return;
    ShowPlayerCount(ticket->match->player_count, ticket->match->max_players);
    if (ticket->match->status == game::MatchStatus::PENDING) co_return TellOfQueue(*ticket->match);
    isMatchFound = true;
    isFindingMatch = false;
    // From here on the player can't leave: `TakeBack` ignores the back key while the button is
    // hidden. `OnConnectingFailed` brings it back.
    buttonExit->GetObject().SetActive(false);
    Start(ConnectToMatch());
}

void MatchMakingPanel::TellOfQueue(const game::ArenaMatchTicketData& match) {
    const bool isFull = match.extra_data.edgeap_data.current_status_label == game::StatusLabel::Seeking;
    // The flag is set only when the match is full, because `||` skips the exchange otherwise. The
    // first such poll shows the toast and later ones don't.
    if (!isFull || std::exchange(knowsOfQueue, true)) return;
    game::ToastNew::Show("All arenas are taken. Your match begins once one is free.", 4);
}

void MatchMakingPanel::ShowPlayerCount(int found, int seats) {
    textPlayerFound->text = FormatText(textPlayerFoundFormat, found, seats);
}

void MatchMakingPanel::ShowSearchTime() {
    // 125000 ms are 125 seconds and give 02:05. The minutes start again at 00 after an hour.
    const int seconds = findMatchTime / 1000;
    textEstimatedTime->text = fmt::format("Find match time: {:02}:{:02}", seconds / 60 % 60, seconds % 60);
}

// Waiting for the room

Task<> MatchMakingPanel::ConnectToMatch() {
    const int thisVisit = visit;
    int passes = 0;
    do {
        co_await Delay(ticketPollInterval);
        if (visit != thisVisit) co_return;
        // The dots run through one, two, three and none, one step per pass.
        textEstimatedTime->text = "Connecting to match" + std::string(++passes % 4, '.');
        // `CheckRoom` throws when there is no ticket, so the loop condition may dereference it
        // after a success.
        if (!co_await Attempt(CheckRoom(), &MatchMakingPanel::OnConnectingFailed)) co_return;
    } while (!arenaViewModel->CurrentTicket->IsMatchHappening());
    Start(ConnectToRoom());
}

Task<> MatchMakingPanel::CheckRoom() {
    co_await arenaViewModel->FetchCurrentTicket();
    const auto ticket = arenaViewModel->CurrentTicket;
    if (!ticket || ticket->HasRoomFailed()) throw std::runtime_error("The match could not be started");
}

// Leaving

void MatchMakingPanel::OnQuitMatchMaking() {
    ++visit;
    isFindingMatch = false;
    // The task is handed over before the view goes back, since `OnHidden` resets `createdTicket`.
    // The next search waits for `leaving` before it looks for a ticket.
    leaving = StopFindMatch(arenaViewModel, createdTicket);
    GetComponent<View>()->TakeBack();
}

Task<bool> MatchMakingPanel::Attempt(Task<> step, FailureHandler onFailure) {
    const int thisVisit = visit;
    const bool hasSucceeded =
        co_await game::Reported(step, [panel = Ref(this), thisVisit, onFailure](const std::exception& failure) {
            const bool isAwaited = panel && panel->visit == thisVisit;
            isAwaited ? (panel.Get()->*onFailure)(failure) : game::Logger::LogException(failure);
        });
    co_return hasSucceeded&& visit == thisVisit;
}

void MatchMakingPanel::OnSearchFailed(const std::exception& failure) {
    hasError = true;
    // Leaves before the message is shown, which also deletes a ticket that was already created.
    OnQuitMatchMaking();
    game::ExtensionException::ShowException(failure);
}

void MatchMakingPanel::OnConnectingFailed(const std::exception& failure) {
    // The connecting loop ends with the failure and doesn't restart, so the player needs the
    // button to get out.
    buttonExit->GetObject().SetActive(true);
    game::ExtensionException::ShowException(failure);
}

} // namespace arena
