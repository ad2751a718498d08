#pragma once
#include "engine/data/Reflect.h"
#include "game/content/FieldCheck.h"
#include "game/content/rows/StatAddedConfig.h"

#include <vector>

namespace game {

/// One rarity of a kind of equipment: what it costs, the stats that it adds to those of the rarities below, and what
/// comes back when a piece of that rarity is taken apart.
struct EquipRarityUpData {
    int ID = 0;
    int ObjUpgradeId = 0; // the equipment
    int RarityID = 0;
    std::vector<int> ItemIDs;
    std::vector<int> ItemCounts;
    std::vector<int> StatIDs;      // rows of `StatAddedConfigs`
    std::vector<float> StatValues; // raw
    std::vector<int> ItemDetachIDs;
    std::vector<int> ItemDetachCounts;
    float BaseValueBonus = 0; // share of the level's stats that it adds

    REFLECT(EquipRarityUpData, ID, ObjUpgradeId, RarityID, ItemIDs, ItemCounts, StatIDs, StatValues, ItemDetachIDs,
            ItemDetachCounts, BaseValueBonus)
    static constexpr FieldCheck checks[]{
        {.fields = "ObjUpgradeId", .linksTo = "EquipmentDataDatas", .min = 0},
        {.fields = "RarityID", .linksTo = "RarityData", .min = 0},
        {.fields = "ItemIDs ItemDetachIDs", .linksTo = "GameItemConfig", .min = 0},
        {.fields = "ItemCounts", .pairsWith = "ItemIDs"},
        {.fields = "ItemDetachCounts", .pairsWith = "ItemDetachIDs"},
        {.fields = "StatIDs", .linksTo = "StatAddedConfigs", .min = 0},
        {.fields = "StatIDs", .needed = true}, // without one on the first rarity, screens hide those of all
        {.fields = "StatValues", .pairsWith = "StatIDs"},
    };
    void Check(RowReport& report) const { CheckShownBonuses(StatIDs, report); }
};

/// The rarities of one kind of equipment.
struct EquipRarityCollectionData {
    std::vector<EquipRarityUpData> EquipRarityUpDatas;
    REFLECT(EquipRarityCollectionData, EquipRarityUpDatas)
};

} // namespace game
