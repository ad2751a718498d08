#pragma once
#include "engine/data/Reflect.h"
#include "game/presentation/loading/AddressableAssetReferenceConfig.h"
#include "game/world/map/AGameMapHelper.h"

namespace game {

/// Loads level templates from the catalogue, each labelled with its map's id. Requests for one map share one load, and
/// a loaded map comes at once. When a load fails, all who wait for it fail, and the next request tries again.
class AddressableMapHelper final : public AGameMapHelper {
public:
    engine::Ref<AddressableAssetReferenceConfig> levelReferenceConfig;
    REFLECT(AddressableMapHelper, levelReferenceConfig)

    engine::Ref<LevelSceneData> GetLeveLScenePrefab(const LevelMapConfig& mapConfig) override;
    engine::Task<engine::Ref<LevelSceneData>> GetLeveLScenePrefabAsync(const LevelMapConfig& mapConfig) override;

private:
    engine::Task<engine::Ref<LevelSceneData>> Load(int mapID);
    /// Logs a map that has none.
    engine::AssetReference* GetLevelPrefabReference(int mapID) const;
};

} // namespace game
