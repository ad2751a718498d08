/*
 * Finds the level and rarity steps of a piece of equipment and works out from them what it costs,
 * gives back and adds. GetELevelUp and GetERarityUp do the lookups, and their null for a missing
 * step carries on: CanPay refuses it, DetachItems skips it and GetLevelMaxByRarity makes it -1.
 * Stats go from paired id and value lists through GameDataHelper::GetStats to CharacterDataHelper,
 * which makes the modifier. No state is kept here, but the lookups need the ContentManager
 * instance to exist.
 */
#include "game/content/progression/EquipService.h"

#include "game/content/ContentManager.h"
#include "game/content/helpers/CharacterDataHelper.h"
#include "game/content/helpers/EquipmentDataHelper.h"
#include "game/content/helpers/GameDataHelper.h"
#include "game/content/progression/RarityService.h"
#include "game/content/progression/UpgradeCost.h"
#include "game/content/rows/EquipLevelUpData.h"
#include "game/content/rows/EquipRarityUpData.h"
#include "game/content/rows/EquipmentSetData.h"
#include "game/content/rows/RarityData.h"

#include <algorithm>

namespace game {

const EquipLevelUpData* EquipService::GetELevelUp(int equipment, int level) {
    auto steps = ContentManager::Instance()->Storage.EquipLevelupData.Find(equipment);
    // Level steps are found by position: with 10 of them, level 1 is steps[0], level 10 is
    // steps[9], and 0 or 11 gives null.
    bool isStep = level >= 1 && level <= static_cast<int>(steps.size());
    return isStep ? steps[level - 1] : nullptr;
}

const EquipRarityUpData* EquipService::GetERarityUp(int equipment, int rarity) {
    auto steps = ContentManager::Instance()->Storage.EquipRarityUpData.Find(equipment);
    // Rarity steps are searched by RarityID instead, so their order and gaps in the list don't
    // matter.
    auto found = std::ranges::find(steps, rarity, &EquipRarityUpData::RarityID);
    return found == steps.end() ? nullptr : *found;
}

std::vector<const EquipRarityUpData*> EquipService::GetERarties(int equipment) {
    auto steps = ContentManager::Instance()->Storage.EquipRarityUpData.Find(equipment);
    return {steps.begin(), steps.end()};
}

int EquipService::GetLevelMaxByRarity(int equipment, int rarity) {
    const RarityData* row = GetERarityUp(equipment, rarity) ? RarityService::GetRarityData(rarity, false) : nullptr;
    return row ? row->MaxLevelUnlock : -1;
}

bool EquipService::IsMaxLevel(int equipment, int level, int rarity) {
    const int highest = GetLevelMaxByRarity(equipment, rarity);
    // An unknown rarity yields -1; without the first test, any level from 0 up would count as the
    // highest.
    return highest >= 0 && level >= highest;
}

bool EquipService::IsMaxRarity(int rarity) {
    return RarityService::IsMaxRarity(rarity, false);
}

bool EquipService::EquipLevelUp(int equipment, int level, const IUserInventory& inventory) {
    // The price of a step stands in the row it leads to: going from level 4 to 5 reads row 5. Past
    // the last row the step is null and CanPay is false.
    if (!CanPay(inventory, GetELevelUp(equipment, level + 1))) return false;
    GameDataHelper::UpgradebleSuccess();
    return true;
}

bool EquipService::EquipRarityUp(int equipment, int& rarity, const IUserInventory& inventory) {
    if (!CanPay(inventory, GetERarityUp(equipment, rarity + 1))) return false;
    // This changes the caller's variable; when the cost isn't held, it stays as it was.
    ++rarity;
    GameDataHelper::UpgradebleSuccess();
    return true;
}

engine::OrderedMap<const GameItem*, int> EquipService::DetachItems(int equipment, int level, int rarity) {
    engine::OrderedMap<const GameItem*, int> returned;
    const auto add = [&](const auto* step) {
        if (!step) return;
        for (const auto& [item, count] :
             GameDataHelper::GetConsumeUpgade(step->ItemDetachIDs, step->ItemDetachCounts)) {
            // An item that both steps return is summed: 3 from the level and 2 from the rarity
            // make 5.
            returned[item] += count;
        }
    };
    // Only the rows of the present level and rarity are read, not the ones below them.
    add(GetELevelUp(equipment, level));
    add(GetERarityUp(equipment, rarity));
    return returned;
}

CharacterStatsModifier EquipService::GetStat(const EquipRarityUpData& rarity) {
    return CharacterDataHelper::GetStatModifiers(GameDataHelper::GetStats(rarity.StatIDs, rarity.StatValues));
}

CharacterStatsModifier EquipService::GetStat(const EquipLevelUpData& level) {
    return CharacterDataHelper::GetStatModifiers(GameDataHelper::GetStats(level.StatIDs, level.StatValues));
}

CharacterStatsModifier EquipService::GetStat(const EquipLevelUpData& level, int rarity, int equipment) {
    // Equipment without rarity rows gets a share of 0, so its stats are scaled to nothing. With a
    // share of 0.5, a stat of 40 adds 20.
    const float share = GetERarties(equipment).empty() ? 0 : EquipmentDataHelper::GetBonusRarity(equipment, rarity);
    auto stats = GameDataHelper::GetStats(level.StatIDs, level.StatValues);
    for (UpStatFLoat& stat : stats) stat.StatValue *= share;
    return CharacterDataHelper::GetStatModifiers(stats);
}

CharacterStatsModifier EquipService::GetUnlockRarityStat(int rarity, int equipment) {
    std::vector<UpStatFLoat> sum;
    // Rarity 3 adds up rows 1, 2 and 3. An id without a row is passed over.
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

const EquipmentSetData* EquipService::GetEquipSet(int id) {
    return ContentManager::Instance()->Storage.EquipSetDatas.Find(id);
}

EquipService::SetTier EquipService::UpgradeStats(const EquipmentSetData& set, int pieces) {
    struct Tier {
        int pieces;
        const std::vector<float>& values;
    };
    // Highest first, as the first tier that qualifies is returned: 5 pieces miss the tier of 6 and
    // get that of 4.
    for (const Tier& tier : {Tier{6, set.Set6Value}, Tier{4, set.Set4Value}, Tier{2, set.Set2Value}}) {
        if (pieces < tier.pieces) continue;
        auto stats = GameDataHelper::GetStats(set.Stats, tier.values);
        // A tier without stats doesn't end the search, so a lower one can still count.
        if (!stats.empty()) return {.pieces = tier.pieces, .stats = std::move(stats)};
    }
    return {};
}

CharacterStatsModifier EquipService::GetEquipSetStat(const EquipmentSetData& set, int pieces) {
    return CharacterDataHelper::GetStatModifiers(UpgradeStats(set, pieces).stats);
}

} // namespace game
