/*
 * Takes the player's client into the room that the lobby has chosen and keeps it there. The start
 * of the scene subscribes to the connection's state and to the server's verdict, then connects. A
 * stop of the connection leads to another try, unless the tries have run out, the match is over or
 * the scene is closing. The verdict decides how many tries the next loss gets. When none is left,
 * the backend is asked what became of the match, and the player gets a message whose button leads
 * to the main menu.
 */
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

constexpr double longestWaitForAnswer = 5; // seconds

bool IsMatchOver() {
    return AGameController::Instance() && AGameController::Instance()->IsEnd();
}

/// What the backend says of the match; none without an answer in time.
template <class T>
Task<std::optional<T>> AnswerInTime(Task<T> question) {
    const auto asking = game::Logged(std::move(question));
    const double deadline = Time::Now() + longestWaitForAnswer;
    co_await Until([&] { return !asking.IsRunning() || Time::Now() >= deadline; });
    // The wait also ends when the time is up, so a question still running has no answer. One that
    // finishes just at the deadline counts.
    if (asking.IsRunning()) co_return std::nullopt;
    co_return asking.Result();
}

/// The room is gone, too, when the match has ended while the player was cut off, and when it has failed. Then the
/// backend has paid a reward, or has returned the cost and dropped the ticket.
Task<std::string> ReasonForLoss() {
    const auto match = game::APIManager::Data().ArenaViewModel;
    const std::string id = match->roomConnectData.gameId;
    if (id.empty()) co_return "Failed To Connect Server!";
    // An empty `reward` means no answer in time; an empty `*reward` is an answer that there is
    // none.
    const auto reward = co_await AnswerInTime(match->GetMatchReward(id));
    if (reward && *reward && !(*reward)->reward.reward.empty())
        co_return "The match is over for you. Your reward has arrived.";
    // Without a first answer the ticket isn't asked for, so a silent backend costs 5 seconds, not
    // 10. If the first answer takes 4, the whole may take 9.
    const auto ticket = reward ? co_await AnswerInTime(match->GetTicket()) : std::nullopt;
    // Only an answer that names no ticket tells of a refund; silence falls through to the general
    // message.
    if (ticket && !*ticket) co_return "The match was cut short. You have got back what it cost.";
    co_return "Failed To Connect Server!";
}

/// Belongs to no object.
Task<> ExplainLoss() {
    const std::string reason = co_await ReasonForLoss();
    ControllerPopup::HideArenaConnectGamePopup();
    ControllerPopup::ShowConfirm({.message = reason,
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
    // Both handlers are in place before the first try, so that its states and the server's answer
    // aren't missed.
    network->onClientConnectionState.Add(this, &ClientEntry::OnConnectionStateChange);
    network->OnBroadcast(this, &ClientEntry::OnResponseBroadcast, Network::Senders::Server);
    ConnectToRoom();
}

void ClientEntry::ConnectToRoom() {
    // Read afresh for each try, so a retry takes the token and the room as they are then.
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
        // Hidden here, since without the handler no later `Started` would do it.
        ControllerPopup::HideArenaConnectGamePopup();
        return StopReconnecting();
    }
    // A connection that was never admitted uses up the count it has: the first try and 3 retries
    // make 4. The loss of an admitted one sets the count to 4, and as `RetryConnection` clears the
    // flag, the failures that follow can't refill it.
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
