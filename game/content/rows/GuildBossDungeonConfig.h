#pragma once
#include "game/content/rows/DungeonConfig.h"

namespace game {

/// The dungeon of a guild's boss.
struct GuildBossDungeonConfig : DungeonConfig {
    int FirstBuffCount = 0;
    std::string AdItemName;

    REFLECT_DERIVED(GuildBossDungeonConfig, DungeonConfig, FirstBuffCount, AdItemName)
};

} // namespace game
