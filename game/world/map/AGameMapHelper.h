#pragma once
#include "engine/core/Component.h"
#include "engine/core/Task.h"

namespace game {

class LevelSceneData;
struct LevelMapConfig;

/// Loads the level template of a map row. The map controller instantiates it. None when there is no such template.
class AGameMapHelper : public engine::Component {
public:
    virtual engine::Ref<LevelSceneData> GetLeveLScenePrefab(const LevelMapConfig& mapConfig) = 0;
    /// Reads the row only within the call.
    virtual engine::Task<engine::Ref<LevelSceneData>> GetLeveLScenePrefabAsync(const LevelMapConfig& mapConfig) = 0;
};

} // namespace game
