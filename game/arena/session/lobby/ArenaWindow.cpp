/*
 * Runs the arena's entry screen, from showing the terms of a match to handing over to the search.
 * Each showing starts two independent requests: one looks for a running match and offers to rejoin
 * it, the other fills `data`, from which the price, the matches left and the state of the fight
 * button are drawn. A click on that button checks the energy and emits `FindMatchData` before it
 * opens the search window, which reads it as soon as it is shown. Until `data` holds a config,
 * `OnFrame` and `OnFightClicked` do nothing.
 */
#include "game/arena/session/lobby/ArenaWindow.h"

#include "game/arena/session/lobby/MatchMakingPanel.h"
#include "game/backend/core/APIManager.h"
#include "game/backend/core/Failures.h"
#include "game/backend/models/AccountModels.h"
#include "game/core/events/EventManager.h"
#include "game/core/time/ExtensionTime.h"
#include "game/core/time/ServiceTime.h"
#include "game/presentation/loading/ArenaAssetPreloader.h"
#include "game/session/APIData.h"
#include "game/session/ArenaRoomEntry.h"
#include "game/session/ArenaViewModel.h"
#include "game/session/DayViewModel.h"
#include "game/session/HeroInfoViewModel.h"
#include "game/session/ListHeroViewModel.h"
#include "game/session/SpecialExtensionGame.h"
#include "game/ui/SpecialExtensionUI.h"
#include "game/ui/popups/ControllerPopup.h"
#include "game/ui/popups/ExtensionApi.h"

using namespace engine;
using game::APIManager;
using game::ControllerPopup;

namespace arena {
namespace {

// A missing profile counts as 0 energy, so a match that costs anything is refused.
int OwnEnergy() {
    const auto profile = game::SpecialExtensionGame::MyInfoData();
    return profile ? profile->energy : 0;
}

bool HasRunningMatch() {
    const auto& ticket = APIManager::Data().ArenaViewModel->CurrentTicket;
    return ticket && ticket->IsMatchHappening();
}

void ShowConfigFailure(const std::exception& failure) {
    game::Logger::LogException(failure);
    game::ExtensionApi::ShowError(failure);
}

} // namespace

void ArenaWindow::OnCreated() {
    btnBack->onClick.Add(this, [] { game::SpecialExtensionUI::ShowWindow(game::WindowSignal::MainMenu); });
    game::onNewDay->Add(this, [this] { Start(ApplyArenaConfig()); });
}

void ArenaWindow::OnShown() {
    // Added at each showing and removed in `OnHidden`, so handlers don't pile up when the window
    // is opened again.
    buttonFight->onClick.Add(this, &ArenaWindow::OnFightClicked);
    const auto hero = APIManager::Data().VmListHero->SelectedHero();
    skills->GetObject().SetActive(hero && hero->HeroData);
    if (hero && hero->HeroData) skills->Show(*hero);
    Start(CheckIsInMatch());
    Start(ApplyArenaConfig());
}

void ArenaWindow::OnHidden() {
    if (buttonFight) buttonFight->onClick.Remove(this, &ArenaWindow::OnFightClicked);
}

Task<> ArenaWindow::ApplyArenaConfig() {
    const auto fetched = co_await game::Reported(APIManager::Data().ArenaViewModel->configData, ShowConfigFailure);
    // After a failed fetch, the earlier `data` and the texts drawn from it stay in use.
    if (!fetched) co_return;
    data = fetched;
    if (!data->config) {
        // Without a config `OnFrame` leaves the button alone, so it stays disabled until a later
        // fetch brings one.
        buttonFight->interactable = false;
        co_return;
    }
    const int cost = data->config->play_cost_item_amount;
    textFightEnergy->SetNumber(cost);
    // Equality is red as well: a cost of 5 with 5 energy is red, yet `OnFightClicked` lets it
    // through, since it refuses only less than the cost.
    textFightEnergy->color = cost >= OwnEnergy() ? redTextColor : normalTextColor;
    ShowPlaysLeft();
}

void ArenaWindow::ShowPlaysLeft() {
    const int left = data->PlaysLeft();
    textPlays->text = left == 1 ? "1 match left today" : fmt::format("{} matches left today", left);
    // A countdown still running from an earlier call would overwrite the number just written, so
    // it is stopped.
    if (left > 0) return untilNewPlays.Stop();
    untilNewPlays.Start(game::Countdown::In(game::ExtensionTime::SecondsToNextDay()), [this](std::int64_t seconds) {
        textPlays->text = "More matches in " + game::Countdown::Clock(seconds);
    });
}

void ArenaWindow::OnFrame() {
    // Asked anew in every frame, so the button follows the arena's opening and closing without
    // another fetch. Energy plays no part here; the click checks it.
    if (HasConfig()) buttonFight->interactable = data->IsOpen(game::ServiceTime::CurrentUnixTime());
}

void ArenaWindow::OnFightClicked() {
    if (!HasConfig()) return;
    if (OwnEnergy() < data->config->play_cost_item_amount) {
        ControllerPopup::ShowError("You don't have enough energy to play");
        return;
    }
    const bool isCompetitor = toggleCompetitor && toggleCompetitor->IsOn();
    game::EventManager::EmitEvent(ArenaAction::FindMatch, FindMatchData{.hasBetting = isCompetitor});
    game::SpecialExtensionUI::ShowWindow(game::WindowSignal::MatchMaking);
}

Task<> ArenaWindow::CheckIsInMatch() {
    const bool isKnown =
        co_await game::Reported(APIManager::Data().ArenaViewModel->FetchCurrentTicket(), [](const std::exception&) {});
    // The window may have been hidden during the fetch, and then no notice may pop up. A failed
    // fetch is treated like having no match.
    if (!isKnown || !HasRunningMatch() || !GetObject().IsActive()) co_return;
    ControllerPopup::ShowNotice("A match is happen do you want to reconnect?",
                                [] { Start(game::Logged(ReconnectToMatch())); });
}

Task<> ArenaWindow::ReconnectToMatch() {
    co_await APIManager::Data().ArenaViewModel->FetchArenaConfig();
    // Checked again, because time passes between the offer to reconnect and the player's answer.
    if (HasRunningMatch()) {
        co_await game::EnterArenaRoom(game::ArenaTextNoteLoader::LoadArenaLoadingNotes());
    } else {
        ControllerPopup::ShowNotice("Match is ended");
    }
}

} // namespace arena
