#include "game/world/map/AGameMapHandler.h"

#include "engine/core/Log.h"
#include "engine/core/Loop.h"
#include "game/backend/core/APIManager.h"
#include "game/content/ContentManager.h"
#include "game/content/rows/DungeonConfig.h"
#include "game/content/rows/DungeonFloorConfig.h"
#include "game/content/rows/LevelMapConfig.h"
#include "game/session/APIData.h"
#include "game/session/DungeonGameViewModel.h"
#include "game/world/map/CheatData.h"
#include "game/world/map/MapController.h"

using namespace engine;

namespace game {
namespace {

bool ListsMap(std::span<const int> maps, int id) {
    return std::ranges::count(maps, id) > 0;
}

} // namespace

void AGameMapHandler::ClearMap() {
    mapController->ClearMap();
}

void AGameMapHandler::CalculateLoopedMaps(std::optional<int> lastPlayedMapId, std::span<const int> nextMapIDs,
                                          std::vector<int>& playedLevelIds, LevelLoopType levelLoopType) {
    if (!lastPlayedMapId || levelLoopType == LevelLoopType::None) return;
    if (levelLoopType == LevelLoopType::IgnoreLastMap) {
        playedLevelIds = {*lastPlayedMapId};
        return;
    }
    playedLevelIds.push_back(*lastPlayedMapId);
    if (std::ranges::all_of(nextMapIDs, [&](int id) { return ListsMap(playedLevelIds, id); })) playedLevelIds.clear();
}

std::vector<int> AGameMapHandler::GetAllAvailableMaps(Floors floors) {
    std::vector<int> maps;
    for (const DungeonFloorConfig* floor : floors) {
        std::ranges::copy_if(floor->MapIDs, std::back_inserter(maps), [&](int id) { return !ListsMap(maps, id); });
    }
    return maps;
}

int AGameMapHandler::GetRandomMapExcept(Floors floors, std::span<const int> excepts) {
    int last = noMap;
    for (const DungeonFloorConfig* floor : floors) {
        for (int id : floor->MapIDs) {
            if (!ListsMap(excepts, id)) last = id;
        }
    }
    return last;
}

int AGameMapHandler::GetMap(std::span<const int> playedMap, int lastPlayedMap, Floors floors,
                            LevelLoopType levelLoopType) {
    switch (levelLoopType) {
    case LevelLoopType::IgnorePlayedMap: return GetRandomMapExcept(floors, playedMap);
    case LevelLoopType::IgnoreLastMap: return GetRandomMapExcept(floors, {&lastPlayedMap, 1});
    default: return noMap;
    }
}

const DungeonConfig& AGameMapHandler::GetDungeonConfig(int campaignId) {
    const DungeonConfig* dungeon = ContentManager::Instance()->GetDungeonConfig(campaignId);
    if (!dungeon) throw ContentError("Data has no campaign id config");
    return *dungeon;
}

Task<> AGameMapHandler::BuildLoadedMap() {
    const int theme = cheatData->OverrideThemeID.value_or(mapController->CurrentDungeonFloorConfig->ThemeID);
    BuiltMapData = co_await mapController->BuildLoadedMapAsync(theme);
    co_await mapController->PreparePathFinder();
    co_await EndOfFrame();
}

void NormalGameMapHandler::OnStarted() {
    if (mapController) Start(AdoptMapController());
}

Task<> NormalGameMapHandler::AdoptMapController() {
    if (!MapController::Instance()) co_await Until([] { return static_cast<bool>(MapController::Instance()); });
    mapController = MapController::Instance();
}

const DungeonConfig& NormalGameMapHandler::GetDungeonConfig(int campaignId) {
    if (auto dungeon = APIManager::Data().GameViewModel->GetDungeonConfigById(campaignId)) {
        dungeonOfServer = dungeon;
        return *dungeon;
    }
    Log::Error("Dungeon Config data is null, id = {}", campaignId);
    return AGameMapHandler::GetDungeonConfig(campaignId);
}

Task<> NormalGameMapHandler::InitializeMapAsync(int selectedDungeonID, int currentDungeonFloor) {
    const int dungeon = GetDungeonConfig(selectedDungeonID).DungeonID;
    const DungeonFloorConfig* floor = ContentManager::Instance()->GetDungeonFloorConfig(dungeon, currentDungeonFloor);
    const auto lastMap = BuiltMapData ? std::optional(BuiltMapData->LevelMapConfig->MapID) : std::nullopt;
    if (floor) CalculateLoopedMaps(lastMap, floor->MapIDs, playedLevelIds, levelLoopType);

    co_await mapController->LoadMapAsync(selectedDungeonID, currentDungeonFloor, cheatData->OverrideLevelID,
                                         playedLevelIds);
    co_await BuildLoadedMap();
}

Task<> InfinityGameMapHandler::InitializeMapAsync(int selectedDungeonID, int) {
    const int dungeon = GetDungeonConfig(selectedDungeonID).DungeonID;
    const auto floors = ContentManager::Instance()->GetAllDungeonFloorConfigs(dungeon).Copy();
    if (playedLevelIds.size() >= GetAllAvailableMaps(floors).size()) playedLevelIds.clear();

    int map = GetMap(playedLevelIds, lastPlayedMap, floors, levelLoopType);
    if (map == noMap) map = GetRandomMapExcept(floors, {});
    const DungeonFloorConfig* floorOfMap = nullptr;
    for (const DungeonFloorConfig* floor : floors) {
        if (ListsMap(floor->MapIDs, map)) floorOfMap = floor;
    }
    co_await mapController->LoadMapAsync(floorOfMap, map);
    co_await BuildLoadedMap();
    playedLevelIds.push_back(map);
    lastPlayedMap = map;
}

} // namespace game
