#include "game/content/progression/LevelUpService.h"

#include "game/content/ContentManager.h"
#include "game/content/helpers/CharacterDataHelper.h"
#include "game/content/helpers/GameDataHelper.h"
#include "game/content/rows/LevelUpData.h"

namespace game {

const LevelUpData* LevelUpService::GetLevelUp(int level, int hero) {
    constexpr int firstStep = 2; // heroes begin on level 1
    auto steps = ContentManager::Instance()->Storage.LevelupData.Find(hero);
    bool isStep = level >= firstStep && level - firstStep < static_cast<int>(steps.size());
    return isStep ? steps[level - firstStep] : nullptr;
}

CharacterStatsModifier LevelUpService::GetLevelUpStat(const LevelUpData& level) {
    return CharacterDataHelper::GetStatModifiersLevelUp(GameDataHelper::GetStats(level.StatIDs, level.StatValues));
}

} // namespace game
