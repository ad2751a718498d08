#pragma once
#include "engine/data/Reflect.h"
#include "game/content/FieldCheck.h"

#include <cstdint>
#include <string>
#include <vector>

namespace game {

class ContentDataStorage;
class RowReport;

/// How the need for run experience grows from one power-up to the next.
enum class ExperienceGainType : std::int32_t { Undefined, Flat, Percent };
REFLECT_ENUM(ExperienceGainType, Undefined, Flat, Percent)

/// A chapter of the campaign, or another row of floors to clear.
struct DungeonConfig {
    std::string notes; // for designers
    int ID = 0;        // as screens and server know it
    std::string IconPath;
    std::string Name;
    std::string Description;
    bool IsListingOnUI = false; // among the chapters
    int UnlockConditionID = 0;
    int FloorNum = 0;
    int DungeonID = 0; // as its floors know it
    int PlayCostItem = 0;
    int PlayCostItemAmount = 0;
    int EnergyPlayCost = 0;
    std::vector<int> RewardIDs;
    int PowerUp = 0;              // how many a run can earn
    int PowerUpMaxFloor = 0;      // the last floor that gives experience
    float ExperiencePerPower = 0; // for the first power-up
    float ExperienceGain = 0;     // more for each further one
    game::ExperienceGainType ExperienceGainType{};
    std::vector<int> BuffIDs;    // the power-ups on offer
    bool OffersAllBuffs = false; // then `BuffIDs` are all power-ups except these:
    std::vector<int> BuffIDsLeftOut;
    std::vector<int> BuffIDsPlus; // the same for who has unlocked the dungeon
    int DungeonReviveConfigID = 0;
    int BuffRerollPaymentConfigID = 0;

    REFLECT(DungeonConfig, notes, ID, IconPath, Name, Description, IsListingOnUI, UnlockConditionID, FloorNum,
            DungeonID, PlayCostItem, PlayCostItemAmount, EnergyPlayCost, RewardIDs, PowerUp, PowerUpMaxFloor,
            ExperiencePerPower, ExperienceGain, ExperienceGainType, BuffIDs, OffersAllBuffs, BuffIDsLeftOut,
            BuffIDsPlus, DungeonReviveConfigID, BuffRerollPaymentConfigID)
    static constexpr FieldCheck checks[]{
        {.fields = "Name FloorNum", .needed = true},
        {.fields = "IconPath", .needed = true, .when = "IsListingOnUI"},
        {.fields = "UnlockConditionID", .linksTo = "DungeonUnlockConditions", .zeroIsNone = true},
        {.fields = "PlayCostItem", .linksTo = "GameItemConfig", .min = 0, .when = "PlayCostItemAmount"},
        {.fields = "ExperiencePerPower PowerUpMaxFloor BuffIDs", .needed = true, .when = "PowerUp"},
        {.fields = "BuffIDs BuffIDsLeftOut BuffIDsPlus", .linksTo = "DungeonBuffConfigs", .min = 0},
        {.fields = "DungeonReviveConfigID", .linksTo = "DungeonReviveConfigs"},
        {.fields = "BuffRerollPaymentConfigID", .linksTo = "BuffRerollPaymentConfigs"},
        {.fields = "IconPath", .assetIn = ""},
    };
    void Complete(const ContentDataStorage& storage);
    void Check(RowReport& report) const;
};

} // namespace game
