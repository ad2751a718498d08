/*
 * Answers questions about a level's waves, entrance and areas from its lists.
 */
#include "game/content/LevelSceneData.h"

namespace game {

LevelSceneData::Areas LevelSceneData::GetSpawnAreaByWave(int wave) const {
    if (wave < 0 || wave >= MaxWave()) return {};
    // A view into SpawnArea, valid only until that list changes.
    return SpawnArea[static_cast<std::size_t>(wave)].SpawnAreas;
}

LevelSceneData::Areas LevelSceneData::GetSpawnAreaByWaveLoop(int wave) const {
    // With three waves, 7 becomes 2. Without waves the index is -1, which gives no areas.
    return GetSpawnAreaByWave(std::min(wave, MaxWave() - 1));
}

LevelEditorObjectPoint* LevelSceneData::GetPlayerSpawnPoint() const {
    for (const auto& point : ObjectProps) {
        if (point && point->PropType == ObjectPropType::Entrance) return point.Get();
    }
    return nullptr;
}

int LevelSceneData::CountEnemy() const {
    std::size_t count = 0;
    for (const LevelWave& wave : SpawnArea) count += wave.SpawnAreas.size();
    return static_cast<int>(count);
}

} // namespace game
