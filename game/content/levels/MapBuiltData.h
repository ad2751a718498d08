#pragma once
#include "engine/core/Destroyable.h"
#include "game/content/RowTypes.h"

namespace game {

class LevelSceneData;

/// A level as it was built for a floor.
struct MapBuiltData {
    engine::Ref<game::LevelSceneData> LevelSceneData;
    const game::LevelMapConfig* LevelMapConfig = nullptr;
    const game::DungeonFloorConfig* DungeonFloorConfig = nullptr;
};

} // namespace game
