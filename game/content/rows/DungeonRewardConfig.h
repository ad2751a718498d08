#pragma once
#include "engine/data/Reflect.h"
#include "game/content/FieldCheck.h"

#include <vector>

namespace game {

/// What one floor of a dungeon gives when it is cleared, the first time and later. Items pair with their amounts and
/// equipment with its rarities, by position.
struct DungeonRewardConfig {
    int ID = 0;
    int DungeonID = 0;
    std::vector<int> FirstRewards;
    std::vector<int> FirstRewardValues;
    std::vector<int> FirstRewardEquipments;
    std::vector<int> FirstRewardEquipmentValues;
    std::vector<int> RetryRewards;
    std::vector<int> RetryRewardValues;
    std::vector<int> RetryRewardEquipments;
    std::vector<int> RetryRewardEquipmentValues;
    int ModeLevel = 0; // the floor
    int RankID = 0;

    REFLECT(DungeonRewardConfig, ID, DungeonID, FirstRewards, FirstRewardValues, FirstRewardEquipments,
            FirstRewardEquipmentValues, RetryRewards, RetryRewardValues, RetryRewardEquipments,
            RetryRewardEquipmentValues, ModeLevel, RankID)
    static constexpr FieldCheck checks[]{
        {.fields = "DungeonID", .linksTo = "DungeonConfigs"},
        {.fields = "FirstRewards RetryRewards", .linksTo = "GameItemConfig"},
        {.fields = "FirstRewardEquipments RetryRewardEquipments", .linksTo = "EquipmentDataDatas"},
        {.fields = "FirstRewardEquipmentValues RetryRewardEquipmentValues", .linksTo = "RarityData"},
        {.fields = "FirstRewardValues RetryRewardValues ModeLevel", .min = 1},
        {.fields = "FirstRewardValues", .pairsWith = "FirstRewards"},
        {.fields = "FirstRewardEquipmentValues", .pairsWith = "FirstRewardEquipments"},
        {.fields = "RetryRewardValues", .pairsWith = "RetryRewards"},
        {.fields = "RetryRewardEquipmentValues", .pairsWith = "RetryRewardEquipments"},
    };
};

} // namespace game
