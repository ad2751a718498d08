#pragma once
#include "engine/core/Component.h"
#include "engine/core/Task.h"
#include "game/content/levels/MapBuiltData.h"

#include <optional>

namespace game {

/// The map side of a run: chooses each floor's map and has it built.
class AGameMapHandler : public engine::Component {
public:
    /// The last level that was built. It still names its map after `ClearMap`.
    std::optional<MapBuiltData> BuiltMapData;

    virtual engine::Task<> InitializeMapAsync(int selectedDungeonID, int currentDungeonFloor) = 0;
    /// Has the map controller take the level down.
    virtual void ClearMap() = 0;
};

} // namespace game
