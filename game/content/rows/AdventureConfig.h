#pragma once
#include "game/content/FieldCheck.h"
#include "game/core/SceneNameType.h"
#include "game/core/UINameType.h"

#include <cstdint>
#include <string>

namespace game {

/// What an adventure's reset gives back.
enum class AdventureResetType : std::int32_t { Level = 1, RetryCount = 2, DateTimeReset = 4 };
REFLECT_ENUM(AdventureResetType, Level, RetryCount, DateTimeReset)

/// A tower of floors beside the campaign, as the list of adventures shows it.
struct AdventureConfig {
    int ID = 0;
    int DungeonID = 0; // the `ID` of its dungeon
    std::string Name;
    std::string Description;
    std::string BannerImagePath;
    int FirstBuffs = 0; // power-ups to choose from when a run begins
    bool Active = false;
    int RetryCount = 0;     // plays until the next reset
    int FreeRetryCount = 0; // more of them
    AdventureResetType ResetType{};
    UINameType DetailLayoutType{}; // the window with its details
    SceneNameType GamePlayScene{}; // where it is played
    int FeatureLockID = 0;
    std::int64_t NextReset = 0;
    std::int64_t NextResetType = 0;
    int BuffRerollPaymentConfigID = 0;

    REFLECT(AdventureConfig, ID, DungeonID, Name, Description, BannerImagePath, FirstBuffs, Active, RetryCount,
            FreeRetryCount, ResetType, DetailLayoutType, GamePlayScene, FeatureLockID, NextReset, NextResetType,
            BuffRerollPaymentConfigID)
    static constexpr FieldCheck checks[]{
        {.fields = "DungeonID", .linksTo = "DungeonConfigs", .min = 0},
        {.fields = "Name BannerImagePath ResetType DetailLayoutType GamePlayScene", .needed = true},
        {.fields = "FeatureLockID", .linksTo = "FeatureLockConfigs", .zeroIsNone = true},
        {.fields = "BuffRerollPaymentConfigID", .linksTo = "BuffRerollPaymentConfigs"},
        {.fields = "BannerImagePath", .assetIn = ""},
    };
};

} // namespace game
