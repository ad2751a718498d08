#pragma once
#include "engine/data/Reflect.h"
#include "game/content/FieldCheck.h"

namespace game {

/// The hearts that monsters of a dungeon may drop.
struct HeartDropableData {
    int ID = 0;
    int DungeonId = 0;
    float DropPercent = 0; // a share from 0 to 1, other than for items
    int LimitAmount = 0;   // on one floor
    int PercentHeal = 0;   // of all hit points

    REFLECT(HeartDropableData, ID, DungeonId, DropPercent, LimitAmount, PercentHeal)
    static constexpr FieldCheck checks[]{
        {.fields = "DungeonId", .linksTo = "DungeonConfigs", .min = 0},
        {.fields = "DropPercent LimitAmount PercentHeal", .needed = true},
        {.fields = "DropPercent", .min = 0, .max = 1},
        {.fields = "PercentHeal", .min = 0, .max = 100},
    };
};

} // namespace game
