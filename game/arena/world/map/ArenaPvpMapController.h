#pragma once
#include "engine/assets/Reference.h"
#include "engine/core/Task.h"
#include "engine/network/NetworkComponent.h"

#include <glm/vec3.hpp>

namespace engine {
class NavigationSurface;
}

namespace arena {

class MapObjectController;
class PropPlaceHolder;
struct CharacterDieData;

/// Turns the authored map into the live one: the server puts props in place of the place-holders and keeps the bots'
/// path graph true, and clients drop their place-holders.
class ArenaPvpMapController : public engine::NetworkComponent {
public:
    engine::Ref<MapObjectController> mapObject;
    engine::Ref<engine::NavigationSurface> pathGraph;
    REFLECT(ArenaPvpMapController, mapObject, pathGraph)

    /// Once, on the server. Throws when a prop's template is missing.
    void InitializeLevel();
    /// The map's spawn points in turn, starting again after the last. The origin when it has none.
    const engine::Transform& GetSpawnPoint();

    void OnCreated() override;
    void OnClientStarted() override { ServerRpcRequestSyncData(LocalConnection()); }

private:
    void ServerInitializeLevel();
    void CreatePropAt(const PropPlaceHolder& placeHolder);
    void OnCharacterDie(const CharacterDieData& data);
    engine::Task<> UpdatePathGraphAround(glm::vec3 center);
    void AnswerSyncData(engine::ConnectionId connection) { TargetRpcSyncData(connection); }
    void DoClientInitialize();

    std::size_t currentSpawnPoints = 0; // the index of the next one

    engine::ToServer<&ArenaPvpMapController::AnswerSyncData, engine::AnyClient> ServerRpcRequestSyncData{this};
    engine::ToOne<&ArenaPvpMapController::DoClientInitialize> TargetRpcSyncData{this};
    engine::ToObservers<&ArenaPvpMapController::DoClientInitialize> ClientRpcInitializeLevel{this};
};

} // namespace arena
