#pragma once
#include "game/content/RowTypes.h"
#include "game/content/Stat.h"

namespace game {

/// The levels of heroes, each with its price and the stats that a hero has there.
class LevelUpService {
public:
    /// None for the first level, and above the last.
    static const LevelUpData* GetLevelUp(int level, int hero);
    static CharacterStatsModifier GetLevelUpStat(const LevelUpData& level);
};

} // namespace game
