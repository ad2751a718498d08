#pragma once
#include "engine/core/Component.h"
#include "engine/core/Task.h"
#include "engine/data/Reflect.h"
#include "game/content/levels/MapBuiltData.h"

#include <memory>
#include <optional>
#include <span>
#include <vector>

namespace game {

class MapController;
struct DungeonConfig;

/// Which maps a handler avoids when it chooses one.
enum class LevelLoopType : std::int32_t { None, IgnoreLastMap, IgnorePlayedMap };
REFLECT_ENUM(LevelLoopType, None, IgnoreLastMap, IgnorePlayedMap)

/// The map side of a run: chooses each floor's map and has the map controller build it.
class AGameMapHandler : public engine::Component {
public:
    using Floors = std::span<const DungeonFloorConfig* const>;
    static constexpr int noMap = -1;

    LevelLoopType levelLoopType{};
    engine::Ref<MapController> mapController;
    REFLECT(AGameMapHandler, levelLoopType, mapController)

    /// The last level that was built. It still names its map after `ClearMap`.
    std::optional<MapBuiltData> BuiltMapData;

    /// Ends when the level stands and monsters can find their way on it.
    virtual engine::Task<> InitializeMapAsync(int selectedDungeonID, int currentDungeonFloor) = 0;
    void ClearMap();

    /// Updates the list of maps to avoid, given the one just played and those of the coming floor.
    static void CalculateLoopedMaps(std::optional<int> lastPlayedMapId, std::span<const int> nextMapIDs,
                                    std::vector<int>& playedLevelIds, LevelLoopType levelLoopType);
    /// Each once, in the order of the floors.
    static std::vector<int> GetAllAvailableMaps(Floors floors);
    /// Despite its name, the last map of the floors that is not excepted; `noMap` when all are.
    static int GetRandomMapExcept(Floors floors, std::span<const int> excepts);
    static int GetMap(std::span<const int> playedMap, int lastPlayedMap, Floors floors, LevelLoopType levelLoopType);

protected:
    /// Throws for an unknown id.
    virtual const DungeonConfig& GetDungeonConfig(int campaignId);
    engine::Task<> BuildLoadedMap();

    std::vector<int> playedLevelIds;
};

/// For runs that go floor by floor: one of the floor's own maps, at random.
class NormalGameMapHandler : public AGameMapHandler {
public:
    REFLECT_DERIVED(NormalGameMapHandler, AGameMapHandler)

    engine::Task<> InitializeMapAsync(int selectedDungeonID, int currentDungeonFloor) override;
    void OnStarted() override;

protected:
    /// As the server has it, else as the content has it.
    const DungeonConfig& GetDungeonConfig(int campaignId) override;

private:
    /// Waits for the scene's one controller, which replaces the configured one.
    engine::Task<> AdoptMapController();

    std::shared_ptr<const DungeonConfig> dungeonOfServer; // keeps the row that was handed out last
};

/// For endless runs: ignores the floor's number and goes through the maps of all floors, from the last one backwards.
class InfinityGameMapHandler : public AGameMapHandler {
public:
    REFLECT_DERIVED(InfinityGameMapHandler, AGameMapHandler)

    engine::Task<> InitializeMapAsync(int selectedDungeonID, int currentDungeonFloor) override;

private:
    int lastPlayedMap = 0;
};

} // namespace game
