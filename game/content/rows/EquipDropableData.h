#pragma once
#include "engine/data/Reflect.h"
#include "game/content/FieldCheck.h"

#include <vector>

namespace game {

class RowReport;

/// The equipment that monsters of a dungeon may drop. The lists belong together: each position is one item.
struct EquipDropableData {
    int ID = 0;
    int DungeonId = 0;
    std::vector<int> ItemIds;
    std::vector<int> LimitAmounts;
    std::vector<std::vector<int>> Rarities; // for each item those that it may have
    std::vector<std::vector<int>> PercentRarities;
    std::vector<int> DropPercents;
    int MinLevelDrop = 0;            // the first floor that drops any
    bool IsFirstTimeArchive = false; // only the first item, and only on one floor
    int LevelFirstTimeArchive = 0;   // that floor

    REFLECT(EquipDropableData, ID, DungeonId, ItemIds, LimitAmounts, Rarities, PercentRarities, DropPercents,
            MinLevelDrop, IsFirstTimeArchive, LevelFirstTimeArchive)
    static constexpr FieldCheck checks[]{
        {.fields = "DungeonId", .linksTo = "DungeonConfigs", .min = 0},
        {.fields = "ItemIds", .needed = true},
        {.fields = "ItemIds", .linksTo = "EquipmentDataDatas", .min = 0},
        {.fields = "LimitAmounts Rarities PercentRarities DropPercents", .pairsWith = "ItemIds"},
        {.fields = "DropPercents", .min = 0, .max = 100},
        {.fields = "LevelFirstTimeArchive", .needed = true, .when = "IsFirstTimeArchive"},
    };
    void Check(RowReport& report) const;
};

struct EquipDropableCollectionData {
    std::vector<EquipDropableData> EquipDropableDatas;
    REFLECT(EquipDropableCollectionData, EquipDropableDatas)
};

} // namespace game
