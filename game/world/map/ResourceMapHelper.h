/*
 * Turns a map's row into its level template by asking the asset loader for the path that the row
 * supplies, either directly or as a task to await.
 */
#pragma once
#include "engine/assets/Assets.h"
#include "game/content/levels/LevelSceneData.h"
#include "game/content/rows/LevelMapConfig.h"
#include "game/world/map/AGameMapHelper.h"

namespace game {

/// Loads level templates by their path, "Levels/" with the map's id.
class ResourceMapHelper final : public AGameMapHelper {
public:
    REFLECT(ResourceMapHelper)

    engine::Ref<LevelSceneData> GetLeveLScenePrefab(const LevelMapConfig& mapConfig) override {
        return engine::Assets::Load<LevelSceneData>(mapConfig.GetScenePrefabName());
    }
    // Takes its path from the same call as the direct variant, so both name the same template.
    engine::Task<engine::Ref<LevelSceneData>> GetLeveLScenePrefabAsync(const LevelMapConfig& mapConfig) override {
        return engine::Assets::LoadAsync<LevelSceneData>(mapConfig.GetScenePrefabName());
    }
};

} // namespace game
