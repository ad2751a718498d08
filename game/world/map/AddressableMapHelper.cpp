#include "game/world/map/AddressableMapHelper.h"

#include "engine/core/Log.h"
#include "game/content/levels/LevelSceneData.h"
#include "game/content/rows/LevelMapConfig.h"

using namespace engine;

namespace game {

AssetReference* AddressableMapHelper::GetLevelPrefabReference(int mapID) const {
    AssetReference* reference = levelReferenceConfig->GetReference(std::to_string(mapID));
    if (!reference) {
        Log::Error("There is no reference for <{}> registered in config <{}>", mapID, levelReferenceConfig->Name());
    }
    return reference;
}

Ref<LevelSceneData> AddressableMapHelper::GetLeveLScenePrefab(const LevelMapConfig& mapConfig) {
    const AssetReference* reference = GetLevelPrefabReference(mapConfig.MapID);
    const Ref<SceneObject> level = reference ? reference->LoadNow<SceneObject>() : nullptr;
    return level ? level->GetComponent<LevelSceneData>() : nullptr;
}

Task<Ref<LevelSceneData>> AddressableMapHelper::GetLeveLScenePrefabAsync(const LevelMapConfig& mapConfig) {
    return Load(mapConfig.MapID);
}

Task<Ref<LevelSceneData>> AddressableMapHelper::Load(int mapID) {
    Log::Info("Get level scene prefab id: {}", mapID);
    AssetReference* reference = GetLevelPrefabReference(mapID);
    if (!reference) co_return nullptr;
    const Ref<SceneObject> level = co_await reference->Load<SceneObject>();
    co_return level->GetComponent<LevelSceneData>();
}

} // namespace game
