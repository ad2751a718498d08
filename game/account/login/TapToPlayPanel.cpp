#include "game/account/login/TapToPlayPanel.h"

#include "engine/core/Loop.h"
#include "game/account/login/LoginServices.h"
#include "game/backend/core/APIManager.h"
#include "game/backend/core/Failures.h"
#include "game/backend/models/AccountModels.h"
#include "game/core/CrashReportInstance.h"
#include "game/core/GameSceneManager.h"
#include "game/core/Logger.h"
#include "game/sdk/SdkGuildHelper.h"
#include "game/session/APIData.h"
#include "game/session/ArenaRoomEntry.h"
#include "game/session/ArenaViewModel.h"
#include "game/session/MyInfoViewModel.h"
#include "game/session/SpecialExtensionGame.h"
#include "game/ui/SpecialExtensionUI.h"
#include "game/ui/popups/ConfirmPopup.h"

#include <stdexcept>

namespace game {

using engine::Task;

static constexpr double ticketInterval = 0.5; // seconds between two looks at a match that is being prepared

void TapToPlayPanel::OnCreated() {
    btnTapToPlay->onClick.Add(this, [this] { Start(Shown(TapToPlayClick())); });
    btnLogout->onClick.Add(logoutPanel.Get(), &LogoutPanel::Open);
}

void TapToPlayPanel::Open() {
    APanel::Open();
    auto info = APIManager::Data().VmMyInfo->MyInfo();
    txtAccountId->text = info ? "<color=#C66028>" + engine::EscapeMarkup(info->GetName()) + "</color>" : "";
    logoutPanel->Close();
}

Task<> TapToPlayPanel::TapToPlayClick() {
    {
        ApiLoading loading;
        auto token = kovexID->Token();
        if (token && !SpecialExtensionGame::IsGuest()) {
            co_await SdkGuildHelper::LoginToQuorrentTech(token->access_token);
        }
    }
    if (loginServices->hasOpenTutorial()) {
        OfferTutorial();
    } else {
        Start(CheckAndReconnectPvp());
    }
    CrashReportInstance::ConfigIdentity();
}

void TapToPlayPanel::OfferTutorial() {
    SpecialExtensionUI::ShowConfirm({.message = "Do you want to play tutorial ?",
                                     .textConfirm = "Play",
                                     .onConfirm = loginServices->playTutorial,
                                     .textCancel = "Skip",
                                     .onCancel = [panel = engine::Ref(this)] { panel->SkipTutorials(); },
                                     .isShowCancel = true});
}

void TapToPlayPanel::SkipTutorials() {
    loginServices->skipTutorials();
    Start(CheckAndReconnectPvp());
}

Task<> TapToPlayPanel::CheckAndReconnectPvp() {
    try {
        ApiLoading loading;
        auto arena = APIManager::Data().ArenaViewModel;
        arena->ClearTicket();
        co_await arena->FetchCurrentTicket();
        auto ticket = arena->CurrentTicket;
        if (!ticket || !ticket->match) co_return GoToMainMenu();
        if (ticket->match->status == MatchStatus::PENDING) {
            co_await arena->DeleteTicket(ticket->id);
            co_return GoToMainMenu();
        }
    } catch (const std::exception& e) {
        if (IsDestroyed()) co_return;
        Logger::LogException(e);
        co_return GoToMainMenu();
    }
    Start(DoWaitForConnectRoom());
}

Task<> TapToPlayPanel::DoWaitForConnectRoom() {
    try {
        ApiLoading loading;
        auto arena = APIManager::Data().ArenaViewModel;
        do {
            co_await engine::Delay(ticketInterval);
            co_await arena->FetchCurrentTicket();
            if (!arena->CurrentTicket) throw std::runtime_error("The ticket for the arena match is gone");
            if (arena->CurrentTicket->HasRoomFailed()) throw std::runtime_error("The arena match has no server");
        } while (!arena->CurrentTicket->IsMatchHappening());
    } catch (const std::exception& e) {
        if (IsDestroyed()) co_return;
        Logger::LogException(e);
        co_return GoToMainMenu();
    }
    Start(ConnectToRoom());
}

Task<> TapToPlayPanel::ConnectToRoom() {
    co_await EnterArenaRoom();
}

void TapToPlayPanel::GoToMainMenu() {
    GameSceneManager::Instance().LoadScene(std::make_shared<SceneLoadParameters>(
        SceneLoadParameters{.SceneType = SceneNameType::MainMenu, .ShowLoadingScreen = true}));
}

} // namespace game
