#pragma once
#include "game/content/RowTypes.h"
#include "game/content/Stat.h"
#include "game/content/UpStat.h"

#include <vector>

namespace game {

/// What equipment adds to a hero's stats by its level, its rarity and the set that it belongs to.
class EquipService {
public:
    // None for unknown ids, and outside of what the equipment can reach.
    static const EquipLevelUpData* GetELevelUp(int equipment, int level);
    static const EquipRarityUpData* GetERarityUp(int equipment, int rarity);

    static CharacterStatsModifier GetStat(const EquipLevelUpData& level);
    /// The part of the level's stats that comes on top for the rarity.
    static CharacterStatsModifier GetStat(const EquipLevelUpData& level, int rarity, int equipment);
    /// What all rarities up to this one have added.
    static CharacterStatsModifier GetUnlockRarityStat(int rarity, int equipment);

    /// What a number of pieces of one set gives. Only the highest tier that they reach counts.
    struct SetTier {
        int pieces = 0; // that the tier asks for; 0: none is reached
        std::vector<UpStatFLoat> stats;
    };
    static SetTier UpgradeStats(const EquipmentSetData& set, int pieces);
    static CharacterStatsModifier GetEquipSetStat(const EquipmentSetData& set, int pieces);
};

} // namespace game
