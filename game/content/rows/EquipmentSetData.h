#pragma once
#include "engine/data/Reflect.h"
#include "game/content/FieldCheck.h"

#include <string>
#include <vector>

namespace game {

class RowReport;

/// What equipment of one set gives when 2, 4 or 6 pieces are worn together.
struct EquipmentSetData {
    int CollectionID = 0;
    int ID = 0;
    std::string Name;
    std::vector<int> Stats;       // rows of `StatAddedConfigs`
    std::vector<float> Set2Value; // raw, for the first of them
    std::vector<float> Set4Value;
    std::vector<float> Set6Value;

    REFLECT(EquipmentSetData, CollectionID, ID, Name, Stats, Set2Value, Set4Value, Set6Value)
    static constexpr FieldCheck checks[]{
        {.fields = "Name Stats", .needed = true},
        {.fields = "Stats", .linksTo = "StatAddedConfigs", .min = 0},
    };
    void Check(RowReport& report) const;
};

struct EquipmentSetDataCollection {
    std::vector<EquipmentSetData> EquipmentSetDatas;
    REFLECT(EquipmentSetDataCollection, EquipmentSetDatas)
};

} // namespace game
