#pragma once
#include "engine/data/Reflect.h"
#include "game/content/FieldCheck.h"

#include <vector>

namespace game {

class RowReport;

/// One rarity of a hero: what it costs, and the stats that it gives.
struct RarityUpData {
    int ID = 0;
    int ObjUpgradeId = 0; // the hero
    int RarityID = 0;
    std::vector<int> ItemIDs;
    std::vector<int> ItemCounts;
    std::vector<int> StatIDs;      // rows of `StatAddedConfigs`
    std::vector<float> StatValues; // raw, in all and not only more than before
    bool IsNFTRarity = false;

    REFLECT(RarityUpData, ID, ObjUpgradeId, RarityID, ItemIDs, ItemCounts, StatIDs, StatValues, IsNFTRarity)
    static constexpr FieldCheck checks[]{
        {.fields = "ObjUpgradeId", .linksTo = "CharacterDatas", .min = 0},
        {.fields = "RarityID", .needed = true},
        {.fields = "ItemIDs", .linksTo = "GameItemConfig", .min = 0},
        {.fields = "ItemCounts", .pairsWith = "ItemIDs"},
        {.fields = "StatIDs", .linksTo = "StatAddedConfigs", .min = 0},
        {.fields = "StatValues", .pairsWith = "StatIDs"},
    };
    void Check(RowReport& report) const;
};

} // namespace game
