#include "game/arena/world/map/ArenaPvpMapController.h"

#include "engine/core/Log.h"
#include "engine/core/Loop.h"
#include "engine/navigation/NavigationSurface.h"
#include "game/arena/entities/content/ContentProvider.h"
#include "game/arena/entities/content/Creators.h"
#include "game/arena/entities/content/EntityRecords.h"
#include "game/arena/session/core/GameController.h"
#include "game/arena/world/map/MapObject.h"
#include "game/arena/world/powerups/PowerUpDropHandler.h"
#include "game/arena/world/props/BaseDynamicProp.h"

namespace arena {

void ArenaPvpMapController::OnCreated() {
    Listen(CoreGameplayEventID::CharacterDie, this, &ArenaPvpMapController::OnCharacterDie);
}

void ArenaPvpMapController::InitializeLevel() {
    ServerInitializeLevel();
    if (IsServer()) ClientRpcInitializeLevel();
}

void ArenaPvpMapController::ServerInitializeLevel() {
    for (const PropPlaceHolder* placeHolder : mapObject->GetAllInChildren<PropPlaceHolder>())
        CreatePropAt(*placeHolder);
    if (pathGraph) pathGraph->Build();
}

void ArenaPvpMapController::CreatePropAt(const PropPlaceHolder& placeHolder) {
    const glm::vec3 position = placeHolder.GetTransform().Position();
    const glm::quat rotation = placeHolder.GetTransform().Rotation();
    engine::Destroy(&placeHolder.GetObject());
    const auto* data = AContentProvider::Instance()->GetMapPropData(placeHolder.shouldReplacePropId);
    if (!data) return;

    BaseDynamicProp& prop = ServiceLocator::GetService<ArenaEntityCreator>()->CreateMapProp(data->entityLogicController,
                                                                                            position, rotation);
    prop.InitializeProp(*data, placeHolder.propSkinId);
    prop.Initialize(position, rotation);
    prop.SetTeam(ArenaTeam::Neutral);
    prop.SetName(data->propName);
    if (const auto* dropper = dynamic_cast<const PowerUpDropPlaceHolder*>(&placeHolder))
        prop.GetObject().AddComponent<PowerUpDropHandler>().SetPowerUpIds(dropper->powerUpIdsShouldDrop);
    AGameController::Instance()->AddEntityToManager(prop);
}

void ArenaPvpMapController::DoClientInitialize() {
    for (const PropPlaceHolder* placeHolder : mapObject->GetAllInChildren<PropPlaceHolder>())
        engine::Destroy(&placeHolder->GetObject());
}

const engine::Transform& ArenaPvpMapController::GetSpawnPoint() {
    auto& points = mapObject->spawnPoints;
    if (points.empty()) {
        engine::Log::Error("The map has no spawn points; heroes start at the origin");
        points.emplace_back(&engine::SceneObject::Create("Origin"));
    }
    if (currentSpawnPoints >= points.size()) currentSpawnPoints = 0;
    return points[currentSpawnPoints++]->GetTransform();
}

void ArenaPvpMapController::OnCharacterDie(const CharacterDieData& data) {
    if (dynamic_cast<BaseDynamicProp*>(data.victim.Get()))
        engine::Start(UpdatePathGraphAround(data.victim->Position()));
}

engine::Task<> ArenaPvpMapController::UpdatePathGraphAround(glm::vec3 center) {
    constexpr int framesUntilGone = 9;
    constexpr glm::vec3 halfSize{2.5f};
    for (int frame = 0; frame < framesUntilGone; ++frame) co_await engine::EndOfFrame();
    if (pathGraph) pathGraph->Update(center, halfSize);
}

} // namespace arena
