#pragma once
#include "engine/data/Reflect.h"
#include "game/content/FieldCheck.h"

#include <vector>

namespace game {

/// How a dungeon spreads its run experience over its floors; a run uses one of the dungeon's rows.
struct ExperiencePerFloorConfig {
    int ID = 0;
    int DungeonID = 0;
    std::vector<float> Experiences; // percent of all, from floor 1; floors behind the last give none

    REFLECT(ExperiencePerFloorConfig, ID, DungeonID, Experiences)
    static constexpr FieldCheck checks[]{
        {.fields = "DungeonID", .linksTo = "DungeonConfigs"},
        {.fields = "Experiences", .needed = true, .min = 0, .max = 100},
    };
};

} // namespace game
