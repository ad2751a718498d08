#pragma once
#include "engine/data/Reflect.h"
#include "game/content/FieldCheck.h"

#include <vector>

namespace game {

class RowReport;

/// Things in a pack: each of them in each of the rarities.
struct ItemPackDetail {
    std::vector<int> ItemIDs;
    std::vector<int> ItemAmounts; // the first is that of all
    std::vector<int> ItemRarities;
    std::vector<int> ItemRandoms;
    REFLECT(ItemPackDetail, ItemIDs, ItemAmounts, ItemRarities, ItemRandoms)
};

/// What is in a pack that players open.
struct ItemPackData {
    int ID = 0;
    ItemPackDetail EquipDetail;
    ItemPackDetail GameItemDetail;

    REFLECT(ItemPackData, ID, EquipDetail, GameItemDetail)
    static constexpr FieldCheck checks[]{
        {.fields = "EquipDetail.ItemIDs", .linksTo = "EquipmentDataDatas", .min = 0},
        {.fields = "GameItemDetail.ItemIDs", .linksTo = "GameItemConfig", .min = 0},
        {.fields = "EquipDetail.ItemRarities GameItemDetail.ItemRarities", .linksTo = "RarityData", .min = 0},
    };
    void Check(RowReport& report) const;
};

} // namespace game
