#pragma once
#include "engine/data/Reflect.h"
#include "game/content/FieldCheck.h"

#include <string>
#include <vector>

namespace game {

/// What equipment of one set gives when 2, 4 or 6 pieces are worn together.
struct EquipmentSetData {
    int CollectionID = 0;
    int ID = 0;
    std::string Name;
    std::vector<int> Stats;       // rows of `StatAddedConfigs`
    std::vector<float> Set2Value; // raw, one for each; empty: nothing
    std::vector<float> Set4Value;
    std::vector<float> Set6Value;

    REFLECT(EquipmentSetData, CollectionID, ID, Name, Stats, Set2Value, Set4Value, Set6Value)
    static constexpr FieldCheck checks[]{
        {.fields = "Name Stats", .needed = true},
        {.fields = "Stats", .linksTo = "StatAddedConfigs", .min = 0},
        {.fields = "Set2Value", .pairsWith = "Stats", .when = "Set2Value"},
        {.fields = "Set4Value", .pairsWith = "Stats", .when = "Set4Value"},
        {.fields = "Set6Value", .pairsWith = "Stats", .when = "Set6Value"},
    };
};

struct EquipmentSetDataCollection {
    std::vector<EquipmentSetData> EquipmentSetDatas;
    REFLECT(EquipmentSetDataCollection, EquipmentSetDatas)
};

} // namespace game
