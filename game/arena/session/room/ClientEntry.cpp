#include "game/arena/session/room/ClientEntry.h"

#include "engine/core/Log.h"
#include "engine/core/Loop.h"
#include "engine/core/Time.h"
#include "engine/screens/Signals.h"
#include "game/arena/session/core/GameController.h"
#include "game/arena/session/room/ArenaRoomController.h"
#include "game/backend/core/APIManager.h"
#include "game/backend/core/Failures.h"
#include "game/core/GameSceneManager.h"
#include "game/session/APIData.h"
#include "game/session/ArenaViewModel.h"
#include "game/ui/WindowSignal.h"
#include "game/ui/popups/ControllerPopup.h"

using namespace engine;
using game::ControllerPopup;

namespace arena {
namespace {

constexpr double longestWaitForReward = 5; // seconds

bool IsMatchOver() {
    return AGameController::Instance() && AGameController::Instance()->IsEnd();
}

/// Whether the backend has paid the player for the match. No answer in time means no.
Task<bool> IsPaid(std::string matchId) {
    if (matchId.empty()) co_return false;
    const auto asking = game::Logged(game::APIManager::Data().ArenaViewModel->GetMatchReward(matchId));
    const double deadline = Time::Now() + longestWaitForReward;
    co_await Until([&] { return !asking.IsRunning() || Time::Now() >= deadline; });
    if (asking.IsRunning()) co_return false;
    const auto answer = asking.Result();
    co_return answer && *answer && !(*answer)->reward.reward.empty();
}

/// Belongs to no object. The room is gone, too, when the match has ended while the player was cut off.
Task<> ExplainLoss() {
    const bool isPaid = co_await IsPaid(game::APIManager::Data().ArenaViewModel->roomConnectData.gameId);
    ControllerPopup::HideArenaConnectGamePopup();
    ControllerPopup::ShowConfirm(
        {.message = isPaid ? "The match is over for you. Your reward has arrived." : "Failed To Connect Server!",
         .title = "Notice",
         .textConfirm = "OK",
         .onConfirm = ClientEntry::ReturnToMainMenu,
         .mustBeAnswered = true}); // there is no other way out of the scene
}

} // namespace

void ClientEntry::ReturnToMainMenu() {
    Signals::Send("Window", EnumName(game::WindowSignal::MainMenu));
    ControllerPopup::HideLoadingProcessBar();
    game::GameSceneManager::Instance().LoadScene(std::make_shared<game::SceneLoadParameters>(game::SceneLoadParameters{
        .SceneType = game::SceneNameType::MainMenu, .ShowLoadingScreen = true, .AutoHideLoadingScreen = true}));
}

void ClientEntry::OnStarted() {
    if (roomController && !App::Current().IsServer()) InitializeAsClient();
}

void ClientEntry::InitializeAsClient() {
    isConnectSuccessful = false;
    network->onClientConnectionState.Add(this, &ClientEntry::OnConnectionStateChange);
    network->OnBroadcast(this, &ClientEntry::OnResponseBroadcast, Network::Senders::Server);
    ConnectToRoom();
}

void ClientEntry::ConnectToRoom() {
    const game::APIData& session = game::APIManager::Data();
    const game::ArenaRoomConnectData& room = session.ArenaViewModel->roomConnectData;
    Start(roomController->ConnectToRoom(session.tokenData.access_token,
                                        {room.host, static_cast<std::uint16_t>(room.port), room.fingerprint}));
}

void ClientEntry::StopReconnecting() {
    network->onClientConnectionState.Remove(this, &ClientEntry::OnConnectionStateChange);
}

void ClientEntry::OnResponseBroadcast(ConnectionId server, ResponseBroadcast response) {
    isConnectSuccessful = response.Passed;
}

void ClientEntry::OnConnectionStateChange(ConnectionState state) {
    Log::Info("CONNECTION STATE CHANGE: {}", EnumName(state));
    if (state == ConnectionState::Started) ControllerPopup::HideArenaConnectGamePopup();
    if (state == ConnectionState::Stopped) OnConnectionStopped();
}

void ClientEntry::OnConnectionStopped() {
    bool isLeavingScene = !roomController || roomController->IsGoing();
    if (IsMatchOver() || isLeavingScene) {
        ControllerPopup::HideArenaConnectGamePopup();
        return StopReconnecting();
    }
    if (isConnectSuccessful) {
        ControllerPopup::ShowArenaReconnecting();
        retryConnectRemain = retriesAfterLoss;
    }
    RetryConnection();
}

void ClientEntry::RetryConnection() {
    Log::Info("Retry connection: {} {}", retryConnectRemain, IsMatchOver());
    if (retryConnectRemain == 0) return Start(ExplainLoss());
    isConnectSuccessful = false;
    --retryConnectRemain;
    ConnectToRoom();
    Log::Info("retry attempt remain: {}", retryConnectRemain);
}

} // namespace arena
