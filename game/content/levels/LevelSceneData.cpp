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

const std::vector<LevelSceneData::SpawningWave>& LevelSceneData::SpawnArea() {
    if (!waves) {
        engine::OrderedMap<int, SpawningWave> byNumber;
        for (auto* area : GetAllInChildren<LevelEditorSpawningArea>(true)) byNumber[area->Wave].push_back(area);
        waves.emplace();
        for (auto& [number, areas] : byNumber) {
            waves->push_back(std::move(areas));
            for (const auto& area : waves->back()) area->Wave = MaxWave();
        }
    }
    return *waves;
}

const LevelSceneData::SpawningWave& LevelSceneData::GetSpawnAreaByWave(int wave) {
    static const SpawningWave none;
    return wave >= 0 && wave < MaxWave() ? SpawnArea()[wave] : none;
}

const LevelSceneData::SpawningWave& LevelSceneData::GetSpawnAreaByWaveLoop(int wave) {
    return GetSpawnAreaByWave(std::min(wave, std::max(MaxWave() - 1, 0)));
}

int LevelSceneData::CountEnemy() {
    std::size_t areas = 0;
    for (const SpawningWave& wave : SpawnArea()) areas += wave.size();
    return static_cast<int>(areas);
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
    for (const SpawningWave& wave : SpawnArea()) {
        for (const auto& area : wave) {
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
                               [&](const SpawningWave& wave) { return std::ranges::any_of(wave, isWanted); });
}

} // namespace game
