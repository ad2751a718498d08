#pragma once
#include "engine/data/Reflect.h"
#include "game/content/FieldCheck.h"

#include <vector>

namespace game {

class RowReport;

/// One level of a hero: what it costs, and the stats that the hero has there.
struct LevelUpData {
    int ID = 0;
    int objUpgradeId = 0; // the hero
    int level = 0;
    std::vector<int> ItemIDs;
    std::vector<int> ItemCounts;
    std::vector<int> StatIDs;      // rows of `StatAddedConfigs`
    std::vector<float> StatValues; // raw, in all and not only more than before

    REFLECT(LevelUpData, ID, objUpgradeId, level, ItemIDs, ItemCounts, StatIDs, StatValues)
    static constexpr FieldCheck checks[]{
        {.fields = "objUpgradeId", .linksTo = "CharacterDatas", .min = 0},
        {.fields = "level ItemIDs StatIDs", .needed = true},
        {.fields = "ItemIDs", .linksTo = "GameItemConfig", .min = 0},
        {.fields = "ItemCounts", .pairsWith = "ItemIDs"},
        {.fields = "StatIDs", .linksTo = "StatAddedConfigs", .min = 0},
        {.fields = "StatValues", .pairsWith = "StatIDs"},
    };
    void Check(RowReport& report) const;
};

/// The levels of one hero from the second on; their order counts, not their `level`.
struct LevelUpCollectionData {
    std::vector<LevelUpData> LevelUpDatas;
    REFLECT(LevelUpCollectionData, LevelUpDatas)
};

} // namespace game
