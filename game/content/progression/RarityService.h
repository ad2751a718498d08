#pragma once
#include "game/content/RowTypes.h"
#include "game/content/Stat.h"

namespace game {

/// Rarities, and what heroes gain with them. Blockchain heroes have rarities of their own.
class RarityService {
public:
    // None for unknown ids.
    static const RarityData* GetRarityData(int id, bool isNft);
    static const RarityUpData* GetRarityUp(int hero, int rarity);
    static CharacterStatsModifier GetRarityUpStat(const RarityUpData& rarity);
};

} // namespace game
