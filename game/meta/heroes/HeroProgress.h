#pragma once
#include "game/content/RowTypes.h"
#include "game/content/Stat.h"

#include <vector>

namespace game {

struct HeroDataModel;

/// Where a hero stands on its way up, and what its next step is. Holds for the record as it was when this was made.
struct HeroProgress {
    explicit HeroProgress(const HeroDataModel& hero);

    int character, level, rarity;
    bool isNft;

    bool IsMaxLevel() const; // of its rarity
    bool IsMaxRarity() const;
    bool IsComplete() const { return IsMaxLevel() && IsMaxRarity(); }
    /// 0 for a rarity without a row.
    int LevelCap() const;

    const LevelUpData* NextLevel() const;
    const RarityUpData* NextRarity() const;
    /// Whether the player owns what the next step costs.
    bool CanAffordStep() const;
    HeroProgress AfterStep() const;

    /// Of level and rarity alone, without equipment.
    std::vector<Stat> Stats() const;
    /// Adds what level and rarity give.
    void ApplyTo(std::vector<Stat>& stats) const;
};

/// Of several modifiers of one stat only the last counts.
void ApplyLastModifierOfEachStat(std::vector<Stat>& stats, const std::vector<StatModifier>& modifiers);

} // namespace game
