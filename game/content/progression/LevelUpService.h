#pragma once
#include "game/content/RowTypes.h"
#include "game/content/Stat.h"
#include "game/core/IUserInventory.h"

#include <functional>

namespace game {

/// The levels of heroes, each with its price and the stats that a hero has there.
class LevelUpService {
public:
    /// None for the first level, and above the last.
    static const LevelUpData* GetLevelUp(int level, int hero);
    static CharacterStatsModifier GetLevelUpStat(const LevelUpData& level);

    static bool IsEnoughItemsUpgrade(const LevelUpData* level, const IUserInventory& inventory);
    /// Tells `onSuccess` the level if the inventory holds its cost. Nothing is taken: the server does that.
    static void Levelup(const LevelUpData* level, const IUserInventory& inventory,
                        const std::function<void(int)>& onSuccess);
    /// False without a rarity.
    static bool IsMaxLevel(const RarityData* rarity, int level);
};

} // namespace game
