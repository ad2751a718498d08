/*
 * Works out a hero's next upgrade step, whether it can be paid for, and the stats at a given level
 * and rarity. A step raises the level until its cap, and after that the rarity. Stats start from
 * the character's base values and take the level's modifiers, then the rarity's.
 */
#include "game/meta/heroes/HeroProgress.h"

#include "game/backend/models/HeroModels.h"
#include "game/content/ContentManager.h"
#include "game/content/progression/LevelUpService.h"
#include "game/content/progression/RarityService.h"
#include "game/content/rows/CharacterStatsData.h"
#include "game/content/rows/RarityData.h"
#include "game/content/rows/StatDefinition.h"
#include "game/player/UserInventoryManager.h"

#include <algorithm>
#include <ranges>

using namespace engine;

namespace game {

// Searches from the end, so of several modifiers for one stat only the last is applied: 5 followed
// by 10 applies just the 10. Stats without a modifier stay unchanged.
void ApplyLastModifierOfEachStat(std::vector<Stat>& stats, const std::vector<StatModifier>& modifiers) {
    for (Stat& stat : stats) {
        auto last = std::ranges::find(modifiers.rbegin(), modifiers.rend(), stat.StatData().ID, &StatModifier::StatID);
        if (last != modifiers.rend()) stat.ApplyStatModifier(*last);
    }
}

HeroProgress::HeroProgress(const HeroDataModel& hero)
    : character(hero.ingame_id), level(hero.level), rarity(hero.rarity), isNft(hero.nft_data.has_value()) {}

bool HeroProgress::IsMaxLevel() const {
    return LevelUpService::IsMaxLevel(RarityService::GetRarityData(rarity, isNft), level);
}

bool HeroProgress::IsMaxRarity() const {
    return RarityService::IsMaxRarity(rarity, isNft);
}

// 0 if the rarity has no row.
int HeroProgress::LevelCap() const {
    const RarityData* row = RarityService::GetRarityData(rarity, isNft);
    return row ? row->MaxLevelUnlock : 0;
}

const LevelUpData* HeroProgress::NextLevel() const {
    return LevelUpService::GetLevelUp(level + 1, character);
}

const RarityUpData* HeroProgress::NextRarity() const {
    return RarityService::GetRarityUp(character, rarity + 1);
}

// Looks at the level's cost below the cap and at the rarity's cost once there. With both at their
// maximum nothing is left to buy, so it is false.
bool HeroProgress::CanAffordStep() const {
    const IUserInventory& inventory = UserInventoryManager::Instance().UserInventory;
    if (!IsMaxLevel()) return LevelUpService::IsEnoughItemsUpgrade(NextLevel(), inventory);
    return !IsMaxRarity() && RarityService::IsEnoughItemUpgrde(NextRarity(), inventory);
}

// Changes a copy, so the current progress stays usable for comparison. Ask `IsMaxRarity` first
// when the level is at its cap, because the rarity is raised here without a check.
HeroProgress HeroProgress::AfterStep() const {
    HeroProgress next = *this;
    ++(IsMaxLevel() ? next.rarity : next.level);
    return next;
}

std::vector<Stat> HeroProgress::Stats() const {
    const CharacterStatsData* base = ContentManager::Instance()->GetCharacterStatData(character);
    // Without base stats the list is empty, which `HeroPower` would count as 0.
    if (!base) return {};
    std::vector<Stat> stats = base->GetBaseStats();
    ApplyTo(stats);
    return stats;
}

// A level or rarity without a row adds nothing.
void HeroProgress::ApplyTo(std::vector<Stat>& stats) const {
    if (const LevelUpData* row = LevelUpService::GetLevelUp(level, character)) {
        ApplyLastModifierOfEachStat(stats, LevelUpService::GetLevelUpStat(*row).Modifiers);
    }
    if (const RarityUpData* row = RarityService::GetRarityUp(character, rarity)) {
        ApplyLastModifierOfEachStat(stats, RarityService::GetRarityUpStat(*row).Modifiers);
    }
}

} // namespace game
