#pragma once
#include "engine/data/Reflect.h"
#include "game/content/FieldCheck.h"
#include "game/content/rows/StatAddedConfig.h"

#include <vector>

namespace game {

/// One level of a kind of equipment: what it costs, the stats that it gives, and what comes back when a piece of that
/// level is taken apart.
struct EquipLevelUpData {
    int ID = 0;
    int objUpgradeId = 0; // the equipment
    int level = 0;
    std::vector<int> ItemIDs;
    std::vector<int> ItemCounts;
    std::vector<int> StatIDs;      // rows of `StatAddedConfigs`
    std::vector<float> StatValues; // raw, in all and not only more than before
    std::vector<int> ItemDetachIDs;
    std::vector<int> ItemDetachCounts;

    REFLECT(EquipLevelUpData, ID, objUpgradeId, level, ItemIDs, ItemCounts, StatIDs, StatValues, ItemDetachIDs,
            ItemDetachCounts)
    static constexpr FieldCheck checks[]{
        {.fields = "objUpgradeId", .linksTo = "EquipmentDataDatas", .min = 0},
        {.fields = "level StatIDs", .needed = true},
        {.fields = "ItemIDs ItemDetachIDs", .linksTo = "GameItemConfig", .min = 0},
        {.fields = "ItemCounts", .pairsWith = "ItemIDs"},
        {.fields = "ItemDetachCounts", .pairsWith = "ItemDetachIDs"},
        {.fields = "StatIDs", .linksTo = "StatAddedConfigs", .min = 0},
        {.fields = "StatValues", .pairsWith = "StatIDs"},
    };
    void Check(RowReport& report) const { CheckShownBonuses(StatIDs, report); }
};

/// The levels of one kind of equipment from the first on; their order counts, not their `level`.
struct EquipLevelUpCollectionData {
    std::vector<EquipLevelUpData> EquipLevelUpDatas;
    REFLECT(EquipLevelUpCollectionData, EquipLevelUpDatas)
};

} // namespace game
