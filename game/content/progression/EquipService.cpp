#include "game/content/progression/EquipService.h"

#include "game/content/ContentManager.h"
#include "game/content/helpers/CharacterDataHelper.h"
#include "game/content/helpers/EquipmentDataHelper.h"
#include "game/content/helpers/GameDataHelper.h"
#include "game/content/rows/EquipLevelUpData.h"
#include "game/content/rows/EquipRarityUpData.h"
#include "game/content/rows/EquipmentSetData.h"

#include <algorithm>

namespace game {

const EquipLevelUpData* EquipService::GetELevelUp(int equipment, int level) {
    auto steps = ContentManager::Instance()->Storage.EquipLevelupData.Find(equipment);
    bool isStep = level >= 1 && level <= static_cast<int>(steps.size());
    return isStep ? steps[level - 1] : nullptr;
}

const EquipRarityUpData* EquipService::GetERarityUp(int equipment, int rarity) {
    auto steps = ContentManager::Instance()->Storage.EquipRarityUpData.Find(equipment);
    auto found = std::ranges::find(steps, rarity, &EquipRarityUpData::RarityID);
    return found == steps.end() ? nullptr : *found;
}

CharacterStatsModifier EquipService::GetStat(const EquipLevelUpData& level) {
    return CharacterDataHelper::GetStatModifiers(GameDataHelper::GetStats(level.StatIDs, level.StatValues));
}

CharacterStatsModifier EquipService::GetStat(const EquipLevelUpData& level, int rarity, int equipment) {
    float share = EquipmentDataHelper::GetBonusRarity(equipment, rarity);
    auto stats = GameDataHelper::GetStats(level.StatIDs, level.StatValues);
    for (UpStatFLoat& stat : stats) stat.StatValue *= share;
    return CharacterDataHelper::GetStatModifiers(stats);
}

CharacterStatsModifier EquipService::GetUnlockRarityStat(int rarity, int equipment) {
    std::vector<UpStatFLoat> sum;
    for (int id = 1; id <= rarity; id++) {
        const EquipRarityUpData* step = GetERarityUp(equipment, id);
        if (!step) continue;
        for (const UpStatFLoat& stat : GameDataHelper::GetStats(step->StatIDs, step->StatValues)) {
            auto known = std::ranges::find(sum, stat.Id, &UpStatFLoat::Id);
            if (known == sum.end()) {
                sum.push_back(stat);
            } else {
                known->StatValue += stat.StatValue; // rounded only once, as a whole
            }
        }
    }
    return CharacterDataHelper::GetStatModifiers(sum);
}

EquipService::SetTier EquipService::UpgradeStats(const EquipmentSetData& set, int pieces) {
    struct Tier {
        int pieces;
        const std::vector<float>& values;
    };
    for (const Tier& tier : {Tier{6, set.Set6Value}, Tier{4, set.Set4Value}, Tier{2, set.Set2Value}}) {
        if (pieces < tier.pieces) continue;
        auto stats = GameDataHelper::GetStats(set.Stats, tier.values);
        if (!stats.empty()) return {.pieces = tier.pieces, .stats = std::move(stats)};
    }
    return {};
}

CharacterStatsModifier EquipService::GetEquipSetStat(const EquipmentSetData& set, int pieces) {
    return CharacterDataHelper::GetStatModifiers(UpgradeStats(set, pieces).stats);
}

} // namespace game
