#pragma once
#include "game/content/RowTypes.h"
#include "game/content/Stat.h"
#include "game/content/UpStat.h"
#include "game/core/IUserInventory.h"

#include <vector>

namespace game {

/// What the levels and rarities of equipment cost, give and give back, and what sets add.
class EquipService {
public:
    // None for unknown ids, and outside of what the equipment can reach.
    static const EquipLevelUpData* GetELevelUp(int equipment, int level);
    static const EquipRarityUpData* GetERarityUp(int equipment, int rarity);
    static std::vector<const EquipRarityUpData*> GetERarties(int equipment);

    /// -1 for a rarity that the equipment can't have.
    static int GetLevelMaxByRarity(int equipment, int rarity);
    static bool IsMaxLevel(int equipment, int level, int rarity);
    static bool IsMaxRarity(int rarity);

    // Whether the inventory holds the cost of the next step; if so, its displays are told to look again. Nothing is
    // taken, and only the rarity is raised at once: the rest comes with the server's answer.
    static bool EquipLevelUp(int equipment, int level, const IUserInventory& inventory);
    static bool EquipRarityUp(int equipment, int& rarity, const IUserInventory& inventory);

    /// What comes back when such a piece is taken apart.
    static engine::OrderedMap<const GameItem*, int> DetachItems(int equipment, int level, int rarity);

    static CharacterStatsModifier GetStat(const EquipLevelUpData& level);
    static CharacterStatsModifier GetStat(const EquipRarityUpData& rarity);
    /// The part of the level's stats that comes on top for the rarity.
    static CharacterStatsModifier GetStat(const EquipLevelUpData& level, int rarity, int equipment);
    /// What all rarities up to this one have added.
    static CharacterStatsModifier GetUnlockRarityStat(int rarity, int equipment);

    /// What a number of pieces of one set gives. Only the highest tier that they reach counts.
    struct SetTier {
        int pieces = 0; // that the tier asks for; 0: none is reached
        std::vector<UpStatFLoat> stats;
    };
    static const EquipmentSetData* GetEquipSet(int id);
    static SetTier UpgradeStats(const EquipmentSetData& set, int pieces);
    static CharacterStatsModifier GetEquipSetStat(const EquipmentSetData& set, int pieces);
};

} // namespace game
