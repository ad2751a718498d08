/*
 * Sets up whole game maps for viewing, with fighters standing on them but no battle being run.
 * LevelStage keeps one map controller for its whole life: Build clears the old map, looks up the
 * row of the new one, builds it in a theme, starts its light and places the fighters. OpenGate and
 * LookAt then work on the map built last, so Build has to come before LookAt. TakeDown ends the
 * stage.
 */
#include "tests/yard/Levels.h"

#include "engine/assets/Assets.h"
#include "engine/assets/Instantiate.h"
#include "engine/core/Random.h"
#include "engine/core/Rotation.h"
#include "engine/core/Scenes.h"
#include "engine/view/Camera.h"
#include "game/content/ContentManager.h"
#include "game/content/levels/LevelSceneData.h"
#include "game/content/rows/CharacterData.h"
#include "game/content/rows/DungeonFloorConfig.h"
#include "game/content/rows/LevelMapConfig.h"
#include "game/content/rows/LevelSpawningAreaConfig.h"
#include "game/content/rows/MonsterData.h"
#include "game/presentation/camera/CameraController.h"
#include "game/presentation/effects/NormalGameLightHandler.h"
#include "game/world/map/MapController.h"
#include "game/world/objects/LevelTriggers.h"

using namespace engine;
using namespace game;

namespace yard {
namespace {

constexpr int shownHero = 101001;

int ThemeOf(int mapID) {
    const DungeonFloorConfig* first = nullptr;
    for (const void* row : ContentManager::Instance()->Storage.DungeonFloorConfigs.AllRows()) {
        const auto& floor = *static_cast<const DungeonFloorConfig*>(row);
        // Rows are compared by ID, so their order in the table doesn't matter. A map that no floor
        // lists, say 1103, falls back to its last digit and gets theme 3.
        if (std::ranges::count(floor.MapIDs, mapID) > 0 && (!first || floor.ID < first->ID)) first = &floor;
    }
    return first ? first->ThemeID : mapID % 10;
}

void Stand(int characterID, float scale, const glm::vec3& place, float yaw, SceneObject& level) {
    const std::string model = ContentManager::Instance()->GetCharacterData(characterID)->GetModelName();
    Transform& fighter = Instantiate(*Assets::Load<SceneObject>(model), &level).GetTransform();
    fighter.SetPose(place, Rotation::FromYaw(yaw));
    fighter.SetLocalScale(glm::vec3(scale));
}

} // namespace

std::optional<int> MapAt(const std::string& path) {
    constexpr std::string_view folder = "Levels/";
    // atoi stops at the first character that isn't a digit and gives 0 when there is no number, so
    // "Levels/Gate" names no map.
    const int id = path.starts_with(folder) ? std::atoi(path.c_str() + folder.size()) : 0;
    return id > 0 ? std::optional(id) : std::nullopt;
}

LevelStage::LevelStage() : map(Instantiate(*Assets::Load<MapController>("Battle/Map"))) {
    // Put below the map's object, so that destroying that one object in TakeDown ends both. The
    // map reference must not be used afterwards.
    Instantiate(*Assets::Load<SceneObject>("Battle/Presentation"), &map.GetObject());
}

void LevelStage::TakeDown() {
    map.ClearMap();
    Destroy(&map.GetObject());
}

void LevelStage::Build(int mapID) {
    map.ClearMap();
    const LevelMapConfig* row = map.CurrentLevelMapConfig = ContentManager::Instance()->GetLevelMapConfig(mapID);
    // By now the previous map has been cleared, so an unknown ID leaves the stage empty.
    if (!row) throw std::runtime_error(fmt::format("there is no map {}", mapID));
    LevelSceneData& level = *map.BuildMapTemplate(*Assets::Load<LevelSceneData>(row->GetScenePrefabName()),
                                                  ThemeOf(mapID), row->CanFlipX, row->CanFlipZ, row->DontBuildBarriers);
    Start(FindFirst<NormalGameLightHandler>()->InitializeLightAsync(row->LightConfigID));
    AddFighters(level, row->SpawningGroupID);
}

void LevelStage::AddFighters(LevelSceneData& level, int spawningGroup) {
    const ContentManager& content = *ContentManager::Instance();
    Stand(shownHero, 1, level.GetPlayerSpawnPoint()->Position(), 0, level.GetObject());
    for (const auto& wave : level.SpawnArea()) {
        for (const auto& area : wave.SpawnAreas) {
            // The level says where an area's points are; the table says which monsters stand
            // there, found by the map's spawning group and the area's ID.
            for (int id : content.GetAreaConfig(spawningGroup, area->ID)->MonsterIDs) {
                const MonsterData& monster = *content.GetMonsterData(id);
                // The yaw is 180 degrees give or take 40, so the monsters roughly face against the
                // hero's yaw of 0.
                Stand(monster.CharacterID, monster.ModelScale, Random::Pick(area->Points), Random::Range(140.f, 220.f),
                      level.GetObject());
            }
        }
    }
}

void LevelStage::OpenGate() {
    if (map.ExitGate) map.ExitGate->Open();
}

Camera& LevelStage::LookAt(float share) {
    LevelSceneData& level = *map.CurrentLevelData;
    SceneObject& target = SceneObject::Create("Target", {.parent = &level.GetObject()});
    // In the middle of the width. A level 10 wide and 30 high gives (5, 0, 30) for a share of 1.
    target.GetTransform().SetPosition(glm::vec3(level.Width, 0, level.Height) * glm::vec3(0.5f, 0, share));
    CameraController& rig = CameraController::Instance();
    rig.SetTarget(&target);
    rig.FollowTarget(1);
    return *rig.MainCamera();
}

} // namespace yard
