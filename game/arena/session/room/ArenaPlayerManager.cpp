/*
 * Keeps the map from user ids to player objects in step between the server and its clients.
 * `AddPlayer` and `RemovePlayer` send each change through `Everywhere`, and the `Do...` methods
 * apply it. A latecomer calls `SyncData`; `SendPlayers` answers with the whole map, which replaces
 * the client's own before the callback runs.
 */
#include "game/arena/session/room/ArenaPlayerManager.h"

#include "engine/core/Log.h"
#include "engine/network/Network.h"

using namespace engine;

namespace arena {

SceneObject& ArenaPlayerManager::SpawnPlayerFor(ConnectionId connection) const {
    return network->Spawn(playerPrefab, {.owner = connection});
}

void ArenaPlayerManager::AddPlayer(int userId, ArenaNetworkPlayer* player) {
    ClientRpcAddPlayer.Everywhere(userId, player);
}

void ArenaPlayerManager::RemovePlayer(int userId) {
    ClientRpcRemovePlayer.Everywhere(userId);
}

void ArenaPlayerManager::DoAddPlayer(int userId, Ref<ArenaNetworkPlayer> player) {
    if (player) players[userId] = std::move(player);
}

void ArenaPlayerManager::DoRemovePlayer(int userId) {
    // Emptying the entry instead of erasing it keeps the user's place in the order for a return.
    if (players.contains(userId)) players[userId] = nullptr;
}

ArenaNetworkPlayer* ArenaPlayerManager::GetPlayer(int userId) const {
    auto found = players.find(userId);
    return found == players.end() ? nullptr : found->second.Get();
}

void ArenaPlayerManager::SyncData(ConnectionId connection, std::function<void()> callback) {
    // Stored before the request goes out, so that it is there when the answer comes.
    onSyncDataSuccess = std::move(callback);
    ServerRpcRequestSync(connection);
}

void ArenaPlayerManager::SendPlayers(ConnectionId connection) {
    Log::Debug("request sync players");
    TargetRpcSyncPlayers(connection, players);
}

void ArenaPlayerManager::DoSyncPlayers(const Players& all) {
    Log::Info("player manager sync done");
    players.clear();
    // `DoAddPlayer` skips empty references, so removed users get no entry here.
    for (const auto& [userId, player] : all) DoAddPlayer(userId, player);
    if (auto callback = onSyncDataSuccess) callback(); // a copy: it may ask again
}

} // namespace arena
