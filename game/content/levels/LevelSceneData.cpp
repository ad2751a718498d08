#include "game/content/levels/LevelSceneData.h"

#include "engine/core/SceneObject.h"
#include "engine/data/OrderedMap.h"
#include "engine/view/Renderer.h"
#include "game/content/ContentCheck.h"
#include "game/content/ContentDataStorage.h"
#include "game/content/rows/LevelSpawningAreaConfig.h"

namespace game {

const std::vector<LevelSceneData::ObjectPoint>& LevelSceneData::ObjectProps() {
    if (!props) {
        std::vector<LevelEditorObjectPoint*> found = GetAllInChildren<LevelEditorObjectPoint>(true);
        props.emplace(found.begin(), found.end());
    }
    return *props;
}

LevelEditorObjectPoint* LevelSceneData::GetPlayerSpawnPoint() {
    for (const ObjectPoint& point : ObjectProps()) {
        if (point && point->PropType == ObjectPropType::Entrance) return point.Get();
    }
    return nullptr;
}

const LevelSceneData::SpawningWaves& LevelSceneData::SpawnArea() {
    if (!hasWaves && areas.empty()) {
        std::vector<LevelEditorSpawningArea*> found = GetAllInChildren<LevelEditorSpawningArea>(true);
        SetLevelSpawningData({found.begin(), found.end()});
    }
    hasWaves = true;
    return areas;
}

void LevelSceneData::SetLevelSpawningData(const SpawningWave& all) {
    engine::OrderedMap<int, SpawningWave> byNumber;
    for (const auto& area : all) byNumber[area->Wave].push_back(area);
    areas.clear();
    for (auto& [number, wave] : byNumber) {
        areas.push_back({std::move(wave)});
        for (const auto& area : areas.back().SpawnAreas) area->Wave = static_cast<int>(areas.size());
    }
}

const LevelSceneData::SpawningWave& LevelSceneData::GetSpawnAreaByWave(int wave) {
    static const SpawningWave none;
    return wave >= 0 && wave < MaxWave() ? SpawnArea()[wave].SpawnAreas : none;
}

const LevelSceneData::SpawningWave& LevelSceneData::GetSpawnAreaByWaveLoop(int wave) {
    return GetSpawnAreaByWave(std::min(wave, std::max(MaxWave() - 1, 0)));
}

int LevelSceneData::CountEnemy() {
    std::size_t count = 0;
    for (const auto& wave : SpawnArea()) count += wave.SpawnAreas.size();
    return static_cast<int>(count);
}

void LevelSceneData::Check(int spawningGroup, RowReport& report) {
    if (Width <= 0 || Height <= 0) report.Mistake("its layout has no size");
    if (!GroundPlace) report.Mistake("its layout has no GroundPlace");
    if (!GetPlayerSpawnPoint()) report.Mistake("its layout has no entrance");
    if (MaxWave() > 1 && TimeDelay == 0 && !ForceSpawnDelay) {
        report.Mistake("its second wave never comes: its layout has neither TimeDelay nor ForceSpawnDelay");
    }
    for (const ObjectPoint& point : ObjectProps()) {
        if (report.Storage().LevelObjectGroupConfigs.Has(point->GroupID)) continue;
        report.Mistake(fmt::format("'{}' in its layout names {}, which LevelObjectGroupConfigs doesn't have",
                                   point->Name(), point->GroupID));
    }
    for (const auto& wave : SpawnArea()) {
        for (const auto& area : wave.SpawnAreas) {
            if (area->Points.empty()) report.Mistake(fmt::format("'{}' in its layout has no points", area->Name()));
            if (report.Storage().SpawningAreaConfigs.Find(spawningGroup, area->ID)) continue;
            report.Mistake(fmt::format("no monsters appear in '{}': SpawningAreaConfigs {} has no area {}",
                                       area->Name(), spawningGroup, area->ID));
        }
    }
    for (const LevelSpawningAreaConfig* row : report.Storage().SpawningAreaConfigs.Find(spawningGroup)) {
        if (HasArea(row->SpawningAreaID)) continue;
        report.Mistake(fmt::format("its layout has no area {}, where monsters of SpawningAreaConfigs {} would appear",
                                   row->SpawningAreaID, spawningGroup));
    }
}

bool LevelSceneData::HasArea(int id) {
    auto isWanted = [id](const auto& area) { return area->ID == id; };
    return std::ranges::any_of(SpawnArea(),
                               [&](const auto& wave) { return std::ranges::any_of(wave.SpawnAreas, isWanted); });
}

} // namespace game
