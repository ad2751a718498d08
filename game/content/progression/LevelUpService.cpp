/*
 * Finds a hero's level steps and checks their cost and limits. A row from GetLevelUp is meant for
 * the other methods, and its null may be passed on to IsEnoughItemsUpgrade and Levelup, where
 * CanPay answers false.
 */
#include "game/content/progression/LevelUpService.h"

#include "game/content/ContentManager.h"
#include "game/content/helpers/CharacterDataHelper.h"
#include "game/content/helpers/GameDataHelper.h"
#include "game/content/progression/UpgradeCost.h"
#include "game/content/rows/LevelUpData.h"
#include "game/content/rows/RarityData.h"

namespace game {

const LevelUpData* LevelUpService::GetLevelUp(int level, int hero) {
    constexpr int firstStep = 2; // heroes begin on level 1
    auto steps = ContentManager::Instance()->Storage.LevelupData.Find(hero);
    // Level 2 is steps[0], so 9 steps cover levels 2 to 10. The lower bound keeps level 1 from
    // indexing at -1.
    bool isStep = level >= firstStep && level - firstStep < static_cast<int>(steps.size());
    return isStep ? steps[level - firstStep] : nullptr;
}

CharacterStatsModifier LevelUpService::GetLevelUpStat(const LevelUpData& level) {
    return CharacterDataHelper::GetStatModifiersLevelUp(GameDataHelper::GetStats(level.StatIDs, level.StatValues));
}

bool LevelUpService::IsEnoughItemsUpgrade(const LevelUpData* level, const IUserInventory& inventory) {
    return CanPay(inventory, level);
}

void LevelUpService::Levelup(const LevelUpData* level, const IUserInventory& inventory,
                             const std::function<void(int)>& onSuccess) {
    // CanPay comes first because it also rules out a null level, which is read for the callback.
    if (CanPay(inventory, level) && onSuccess) onSuccess(level->level);
}

bool LevelUpService::IsMaxLevel(const RarityData* rarity, int level) {
    return rarity && level >= rarity->MaxLevelUnlock;
}

} // namespace game
