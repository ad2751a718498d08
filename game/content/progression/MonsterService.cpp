/*
 * Collects the monsters that fit both theme and kind, then picks one at random.
 */
#include "game/content/progression/MonsterService.h"

#include "engine/core/Random.h"
#include "game/content/ContentManager.h"
#include "game/content/rows/LevelSpawningAreaConfig.h"
#include "game/content/rows/MonsterData.h"

namespace game {

int MonsterService::GetMonsterIdByNpcTypes(const LevelSpawningAreaConfig& spawnConfig, int themeId) {
    if (!ContentManager::Instance()) return noMonster;
    std::vector<int> candidates;
    for (const MonsterData* monster : ContentManager::Instance()->Storage.MonsterDatas.Rows()) {
        const bool livesThere = monster->ThemeID == themeId || monster->ThemeID == MonsterData::everyTheme;
        // Only whether the kind is listed matters: one listed twice still adds its monster once,
        // so the odds stay even.
        const bool isWanted = std::ranges::count(spawnConfig.NpcTypes, monster->NpcType) > 0;
        if (livesThere && isWanted) candidates.push_back(monster->ID);
    }
    // An empty list never reaches Pick; the caller gets noMonster, as it does without a
    // ContentManager.
    return candidates.empty() ? noMonster : engine::Random::Pick(candidates);
}

} // namespace game
