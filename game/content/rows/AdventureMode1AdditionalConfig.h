#pragma once
#include "engine/data/Reflect.h"
#include "game/content/FieldCheck.h"
#include "game/content/rows/DungeonBuffConfig.h"

#include <vector>

namespace game {

/// What one floor of the first adventure costs, and the power-ups that a run can begin with.
struct AdventureMode1AdditionalConfig {
    int AdventureID = 0;
    int FloorIndex = 0;
    int FirstBuffCount = 0;
    std::vector<int> FirstBuffPool; // left empty: what the tower's dungeon offers
    std::vector<int> PlayResources; // game items
    std::vector<unsigned> PlayResourceValues;

    REFLECT(AdventureMode1AdditionalConfig, AdventureID, FloorIndex, FirstBuffCount, FirstBuffPool, PlayResources,
            PlayResourceValues)
    static constexpr FieldCheck checks[]{
        {.fields = "AdventureID", .linksTo = "AdventureConfigs", .min = 0},
        {.fields = "FloorIndex", .min = 1},
        {.fields = "FirstBuffPool", .linksTo = "DungeonBuffConfigs", .min = 0},
        {.fields = "PlayResources", .linksTo = "GameItemConfig", .min = 0},
        {.fields = "PlayResourceValues", .pairsWith = "PlayResources"},
    };
    void Complete(const ContentDataStorage& storage);
    void Check(RowReport& report) const { DungeonBuffConfig::CheckStarterPool("FirstBuffPool", FirstBuffPool, report); }
};

} // namespace game
