/*
 * Runs the connections of a room, on the server from admission to leaving, on a client from start
 * to stop. `Initialize` hooks the controller into the authenticator, the network and the events,
 * and `Dispose` undoes it. `StartRoom` prepares the room, starts the server and waits for
 * `GameLoop`. Meanwhile an authenticated connection gets a player object, which is entered in
 * `playerManager` and announced to `gameController`, and a connection that stops takes its player
 * out of both. The command line helpers work apart from all this.
 */
#include "game/arena/session/room/ArenaRoomController.h"

#include "engine/core/Log.h"
#include "engine/core/SceneObject.h"
#include "game/arena/core/Const.h"
#include "game/arena/session/core/GameController.h"
#include "game/arena/session/room/ArenaPlayerManager.h"

#include <fstream>

using namespace engine;

namespace arena {

void ArenaRoomController::Initialize() {
    roomAuthenticator->TokenValidator = this;
    roomAuthenticator->OnUserAuthenticated.Add(this, &ArenaRoomController::OnUserAuthenticated);
    network->onRemoteConnectionState.Add(this, &ArenaRoomController::OnServerConnectionStateChanged);
    Listen(NetworkEventID::NetworkPlayerDisconnect, this, &ArenaRoomController::OnPlayerDisconnect);
    // Comes last, when the validator and the handlers are in place.
    network->SetAuthenticator(*roomAuthenticator);
}

void ArenaRoomController::Dispose() {
    if (roomAuthenticator) {
        roomAuthenticator->TokenValidator = nullptr;
        roomAuthenticator->OnUserAuthenticated.RemoveAllOf(this);
        // By now the handler is gone, so refusing the waiting connections can't call back into
        // this controller.
        roomAuthenticator->RefuseWaiting();
    }
    StopListening(NetworkEventID::NetworkPlayerDisconnect, this, &ArenaRoomController::OnPlayerDisconnect);
    // Unhooked before the server stops, or the closing connections would be reported as players
    // leaving the match.
    network->onRemoteConnectionState.RemoveAllOf(this);
    network->StopServer();
}

void ArenaRoomController::OnDestroyed() {
    Dispose();
    network->StopClient(); // the network outlives the scene
}

// Server

Task<> ArenaRoomController::StartRoom(std::string matchId, ListenOptions listen) {
    try {
        co_await PrepareRoom();
        network->StartServer(listen);
        Log::Info("start room: {} {}", network->ListeningAt().host, network->ListeningAt().port);
        co_await GameLoop(std::move(matchId));
    } catch (const std::exception&) {
        // The controller may have been destroyed during a wait; `OnDestroyed` has then stopped the
        // server through `Dispose`.
        if (!IsDestroyed()) StopRoom();
        throw;
    }
    // Stands outside the `try`, so a throw from `StopRoom` doesn't call it a second time.
    StopRoom();
}

Task<AuthenticatorExecuteResult> ArenaRoomController::ValidateToken(std::string token) {
    co_return AuthenticatorExecuteResult{};
}

void ArenaRoomController::OnUserAuthenticated(ConnectionId connection, bool hasPassed, int userId) {
    if (!IsServer() || !hasPassed) return;
    // Connection ids serve as ages. If the earlier player is on 7, a login on 5 is stale and gets
    // disconnected, while one on 9 takes over.
    if (ArenaNetworkPlayer* earlier = playerManager->GetPlayer(userId)) {
        // While this connection's token was checked, its player has lost it and come back on a newer one.
        if (earlier->Owner() > connection) return network->Disconnect(connection);
        // Must precede the kick, which ends the old connection: when that stop is reported, the
        // manager no longer holds the old player, and the match isn't told twice that he left.
        RemoveFromMatch(userId, *earlier);
        earlier->Kick(Const::MULTIPLE_LOGIN);
    }
    Ref<ArenaNetworkPlayer> player = playerManager->SpawnPlayerFor(connection).GetComponent<ArenaNetworkPlayer>();
    // The id is set and the player entered before the game controller hears of the join, so it can
    // rely on both.
    player->SetPlayerId(userId);
    playerManager->AddPlayer(userId, player.Get());
    gameController->OnPlayerJoin(*player);
}

void ArenaRoomController::OnServerConnectionStateChanged(ConnectionId connection, ConnectionState state) {
    std::optional<int> userId = network->UserIdOf(connection);
    if (state != ConnectionState::Stopped || !userId) return;
    // After a second login the user's player is that of the other connection.
    ArenaNetworkPlayer* player = playerManager->GetPlayer(*userId);
    if (player && player->Owner() == connection) RemoveFromMatch(*userId, *player);
}

void ArenaRoomController::RemoveFromMatch(int userId, ArenaNetworkPlayer& player) {
    playerManager->RemovePlayer(userId);
    gameController->OnPlayerLeft(player);
}

void ArenaRoomController::OnPlayerDisconnect(ArenaNetworkPlayer* player) {
    // Once the user's entry has been emptied, the event does nothing.
    if (!player || !playerManager->CheckExistPlayer(player->PlayerID)) return;
    gameController->OnPlayerLeft(*player);
    playerManager->RemovePlayer(player->PlayerID);
}

// Client

Task<> ArenaRoomController::ConnectToRoom(std::string accessToken, ServerAddress server) {
    co_await PrepareRoom();
    // The token has to be in place before the client starts to connect.
    roomAuthenticator->SetAuthToken(std::move(accessToken));
    bool hasBegun = network->StartClient(server);
    Log::Info("connection join: {}", hasBegun);
}

void ArenaRoomController::DisconnectFromRoom() {
    network->StopClient();
}

// Command line

std::map<std::string, std::string> ArenaRoomController::GetCommandLineArgs(std::span<const std::string> arguments) {
    auto lowered = [](std::string text) {
        // `std::tolower` is undefined for negative values, which a plain `char` may have.
        for (char& letter : text) letter = static_cast<char>(std::tolower(static_cast<unsigned char>(letter)));
        return text;
    };
    std::map<std::string, std::string> values;
    for (std::size_t i = 0; i < arguments.size(); ++i) {
        if (!arguments[i].starts_with('-')) continue;
        // "-Port 7777 -Batch" gives "-port" the value "7777" and "-batch" an empty one. A value
        // that begins with a dash, such as -1, counts as the next switch. Values are lowered too,
        // so they lose their case.
        bool hasValue = i + 1 < arguments.size() && !arguments[i + 1].starts_with('-');
        // Keys are compared after lowering, so "-Port" and "-port" clash.
        if (!values.emplace(lowered(arguments[i]), hasValue ? lowered(arguments[i + 1]) : "").second) {
            throw std::invalid_argument(fmt::format("{} is given twice", arguments[i]));
        }
    }
    return values;
}

std::map<std::string, std::string> ArenaRoomController::GetCommandLineArgs() {
    // Linux ends each argument in this file with a zero byte, hence the delimiter below. If the
    // file can't be opened, the result is an empty map.
    std::ifstream commandLine("/proc/self/cmdline");
    std::vector<std::string> arguments;
    for (std::string argument; std::getline(commandLine, argument, '\0');) arguments.push_back(argument);
    return GetCommandLineArgs(arguments);
}

} // namespace arena
