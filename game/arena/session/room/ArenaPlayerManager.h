#pragma once
#include "engine/data/OrderedMap.h"
#include "game/arena/session/room/ArenaNetworkPlayer.h"

#include <ranges>

namespace arena {

/// The room's players by user id, in the order of their first joining. The server keeps the map and clients follow its
/// changes; one that came late asks for all of it.
class ArenaPlayerManager final : public engine::NetworkComponent {
public:
    std::string playerPrefab = "CoreGameplay/Controllers/Player/ArenaNetworkPlayer";
    REFLECT(ArenaPlayerManager, playerPrefab)

    /// On the server: the connection's player object, at the origin.
    engine::SceneObject& SpawnPlayerFor(engine::ConnectionId connection) const;
    void AddPlayer(int userId, ArenaNetworkPlayer* player);
    /// The user keeps an empty entry.
    void RemovePlayer(int userId);

    bool CheckExistPlayer(int userId) const { return GetPlayer(userId) != nullptr; }
    ArenaNetworkPlayer* GetPlayer(int userId) const;
    /// A live view of `Ref`s, with the empty ones of removed users.
    auto GetAllPlayers() const { return std::views::values(players); }
    auto GetCurrentPlayers() const { return GetAllPlayers(); }

    /// On a client: fetches the whole map, then calls back. A later request replaces the callback.
    void SyncData(engine::ConnectionId connection, std::function<void()> callback);

private:
    using Players = engine::OrderedMap<int, engine::Ref<ArenaNetworkPlayer>>;

    void SendPlayers(engine::ConnectionId connection);
    void DoSyncPlayers(const Players& all);
    void DoAddPlayer(int userId, engine::Ref<ArenaNetworkPlayer> player);
    void DoRemovePlayer(int userId);

    Players players;
    std::function<void()> onSyncDataSuccess;

    engine::ToServer<&ArenaPlayerManager::SendPlayers, engine::AnyClient> ServerRpcRequestSync{this};
    engine::ToOne<&ArenaPlayerManager::DoSyncPlayers> TargetRpcSyncPlayers{this};
    engine::ToObservers<&ArenaPlayerManager::DoAddPlayer> ClientRpcAddPlayer{this};
    engine::ToObservers<&ArenaPlayerManager::DoRemovePlayer> ClientRpcRemovePlayer{this};
};

} // namespace arena
