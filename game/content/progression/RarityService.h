#pragma once
#include "game/content/RowTypes.h"
#include "game/content/Stat.h"
#include "game/core/IUserInventory.h"

#include <functional>
#include <string_view>

namespace game {

/// Rarities, and what heroes gain with them. Blockchain heroes have rarities of their own.
class RarityService {
public:
    // None for unknown ids.
    static const RarityData* GetRarityData(int id, bool isNft);
    static const RarityData* GetRarityData(std::string_view name); // an ordinary one, in any letter case
    static const RarityUpData* GetRarityUp(int hero, int rarity);
    static CharacterStatsModifier GetRarityUpStat(const RarityUpData& rarity);

    static bool IsEnoughItemUpgrde(const RarityUpData* rarity, const IUserInventory& inventory);
    /// Tells `onSuccess` the rarity if the inventory holds its cost. Nothing is taken: the server does that.
    static void RarityUp(const RarityUpData* rarity, const IUserInventory& inventory,
                         const std::function<void(int)>& onSuccess);
    static bool IsMaxRarity(int id, bool isNft) { return id == (isNft ? 12 : 5); }
};

} // namespace game
