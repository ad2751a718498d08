/*
 * Builds a hero's stat lists by taking the stats of its content row and applying one source of
 * bonuses after another to the same vector. The base list includes a blockchain hero's own
 * bonuses; the final list adds worn equipment, rarity and level, then the equipment's upgrades and
 * sets. Both are worked out from HeroData on each call, so a changed record needs no refresh.
 * Without a hero or a stats row both come back empty.
 */
#include "game/session/HeroInfoViewModel.h"

#include "game/backend/models/HeroModels.h"
#include "game/content/BaseStatDefinitions.h"
#include "game/content/ContentManager.h"
#include "game/content/helpers/CharacterDataHelper.h"
#include "game/content/helpers/EquipmentDataHelper.h"
#include "game/content/progression/EquipService.h"
#include "game/content/progression/LevelUpService.h"
#include "game/content/progression/RarityService.h"
#include "game/content/rows/CharacterStatsData.h"
#include "game/content/rows/EquipmentSetData.h"
#include "game/content/rows/StatDefinition.h"
#include "game/session/HeroModelHelper.h"

namespace game {

static void Apply(std::vector<Stat>& stats, const CharacterStatsModifier& bonus) {
    CharacterDataHelper::ApplyStatModifiers(stats, bonus.Modifiers);
}

const RarityUpData* HeroInfoViewModel::RarityUpData() const {
    return HeroData ? RarityService::GetRarityUp(HeroData->ingame_id, HeroData->rarity) : nullptr;
}

const LevelUpData* HeroInfoViewModel::LevelUpData() const {
    // The level goes first here and the hero's content id second, the reverse of the order that
    // GetRarityUp takes.
    return HeroData ? LevelUpService::GetLevelUp(HeroData->level, HeroData->ingame_id) : nullptr;
}

std::vector<Stat> HeroInfoViewModel::GetBaseStatListCalculated() const {
    const CharacterStatsData* row = CharacterStatData();
    if (!row) return {};
    std::vector<Stat> stats = row->GetBaseStats();
    if (isNFt()) {
        // The bonuses are worked out from the untouched base before one is applied, so they don't
        // build on each other: on a base of 200, bonuses of 5 and 10 percent come to 10 and 20.
        auto bonuses = HeroModelHelper::GetNftStatBonusModifiers(HeroData->nft_data->stats, stats);
        CharacterDataHelper::ApplyStatModifiers(stats, bonuses);
    }
    return stats;
}

/// The item's level and rarity; what its row gives in any case is not part of it.
static void ApplyUpgrades(std::vector<Stat>& stats, const EquipmentDataModel& item) {
    const EquipLevelUpData* level = EquipService::GetELevelUp(item.ingame_id, item.level);
    // Without a level row the rarity's unlocked stat is left out too, although it is looked up by
    // rarity and id alone.
    if (!level) return;
    Apply(stats, EquipService::GetStat(*level));
    Apply(stats, EquipService::GetStat(*level, item.rarity, item.ingame_id));
    Apply(stats, EquipService::GetUnlockRarityStat(item.rarity, item.ingame_id));
}

std::vector<Stat> HeroInfoViewModel::GetFinalStatListCalculated() const {
    std::vector<Stat> stats = GetBaseStatListCalculated();
    // Also covers the case of no hero: the base list is then empty, and going on would reach
    // Record(), which throws.
    if (stats.empty()) return stats;
    CharacterDataHelper::ApplyStatModifiers(stats, EquipmentDataHelper::GetEquipmentStatModifiers(Equips()));
    if (auto* rarity = RarityUpData()) Apply(stats, RarityService::GetRarityUpStat(*rarity));
    if (auto* level = LevelUpData()) Apply(stats, LevelUpService::GetLevelUpStat(*level));
    ApplyUpgradesAndSets(stats);
    return stats;
}

// Throws when there is no hero. It changes the caller's list in place, so don't pass one from
// GetFinalStatListCalculated, which already contains these bonuses and would get them twice.
void HeroInfoViewModel::ApplyUpgradesAndSets(std::vector<Stat>& stats) const {
    for (const HeroEquipmentDataModel& entry : Record().equipped) {
        if (entry.equipment) ApplyUpgrades(stats, *entry.equipment);
    }
    for (auto& [id, set] : GetDictSetEquipVerified()) Apply(stats, set.SetStatModifier);
}

static std::string Describe(const StatModifier& modifier) {
    const StatDefinition* stat = ContentManager::Instance()->GetStatDefinition(modifier.StatID);
    if (!stat) return {};
    bool isCooldown = stat->ID == static_cast<int>(BaseStatDefinitions::hero_skill_cd_rate);
    return isCooldown ? CharacterDataHelper::GetStatStrByBaseValue(modifier, *stat)
                      : CharacterDataHelper::GetStatStr(modifier, *stat);
}

engine::OrderedMap<int, HeroEquipmentSetVerifiedData> HeroInfoViewModel::GetDictSetEquipVerified() const {
    constexpr int fewestPieces = 2;
    engine::OrderedMap<int, HeroEquipmentSetVerifiedData> sets;
    if (!HeroData) return sets;
    for (auto [id, pieces] : HeroModelHelper::GetNumberEquipSetBasedHeroData(*HeroData)) {
        const EquipmentSetData* row = ContentManager::Instance()->Storage.EquipSetDatas.Find(id);
        // Tested before sets[id] creates an entry, so a single piece or a set without a content
        // row leaves no trace in the result.
        if (pieces < fewestPieces || !row) continue;
        HeroEquipmentSetVerifiedData& set = sets[id];
        set.setNumber = pieces;
        // The number in the title comes from the set's upgrade step, while setNumber is what the
        // hero really wears, so the two can differ.
        set.setTitle = fmt::format("{} {} Set", EquipService::UpgradeStats(*row, pieces).pieces, row->Name);
        set.SetStatModifier = EquipService::GetEquipSetStat(*row, pieces);
        for (const StatModifier& modifier : set.SetStatModifier.Modifiers) {
            // Added only once there is text, so the list never begins with a separator.
            if (!set.setValueStr.empty()) set.setValueStr += ", ";
            set.setValueStr += Describe(modifier);
        }
    }
    return sets;
}

} // namespace game
