#pragma once
#include "engine/data/Reflect.h"
#include "game/content/FieldCheck.h"

#include <vector>

namespace game {

/// The items that monsters of one floor may drop. The lists belong together: each position is one item.
struct ItemDropableData {
    int ID = 0;
    int DungeonId = 0;
    int DungeoFloor = 0;
    std::vector<int> ItemIds;
    std::vector<int> LimitAmounts;
    std::vector<int> DropPercents;
    int MinLevelDrop = 0; // the first floor that drops any
    int Min = 0;          // items in one drop
    int Max = 0;

    REFLECT(ItemDropableData, ID, DungeonId, DungeoFloor, ItemIds, LimitAmounts, DropPercents, MinLevelDrop, Min, Max)
    static constexpr FieldCheck checks[]{
        {.fields = "DungeonId", .linksTo = "DungeonConfigs", .min = 0},
        {.fields = "DungeoFloor", .min = 1},
        {.fields = "ItemIds Max", .needed = true},
        {.fields = "ItemIds", .linksTo = "GameItemConfig", .min = 0},
        {.fields = "LimitAmounts DropPercents", .pairsWith = "ItemIds"},
        {.fields = "DropPercents", .min = 0, .max = 100},
    };
};

/// The items of one dungeon, floor by floor.
struct ItemDropableCollectionData {
    std::vector<ItemDropableData> ItemDropableDatas;
    REFLECT(ItemDropableCollectionData, ItemDropableDatas)
};

} // namespace game
