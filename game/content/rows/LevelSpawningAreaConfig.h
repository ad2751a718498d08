#pragma once
#include "engine/data/Reflect.h"
#include "game/content/FieldCheck.h"

#include <string>
#include <vector>

namespace game {

class RowReport;

/// What appears in one area of a map with each wave.
struct LevelSpawningAreaConfig {
    int SpawningGroupID = 0; // named by maps
    int SpawningAreaID = 0;  // in the layout of the map
    std::string Note;
    int SpawningNum = 0;
    std::vector<int> MonsterIDs; // one of them; empty: a monster of the theme
    std::vector<int> NpcTypes;   // of one of these kinds

    REFLECT(LevelSpawningAreaConfig, SpawningGroupID, SpawningAreaID, Note, SpawningNum, MonsterIDs, NpcTypes)
    static constexpr FieldCheck checks[]{
        {.fields = "SpawningNum", .needed = true},
        {.fields = "MonsterIDs", .linksTo = "MonsterDatas", .min = 0},
    };
    void Check(RowReport& report) const;
};

} // namespace game
