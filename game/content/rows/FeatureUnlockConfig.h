#pragma once
#include "game/content/FieldCheck.h"
#include "game/core/DifficultType.h"

#include <cstdint>
#include <string>

namespace game {

/// What a feature waits for. The server decides when it is reached.
enum class FeatureUnlockConditionType : std::int32_t { None, DungeonLevel, AccountLevel };
REFLECT_ENUM(FeatureUnlockConditionType, None, DungeonLevel, AccountLevel)

/// A part of the game that is locked at first.
struct FeatureUnlockConfig {
    int FeatureLockID = 0;
    std::string Description;
    FeatureUnlockConditionType UnlockType{}; // None: open from the start
    int DungeonID = 0;
    int DungeonFloor = 0;
    DifficultType DungeonDifficult{};
    int AccountLevel = 0;

    REFLECT(FeatureUnlockConfig, FeatureLockID, Description, UnlockType, DungeonID, DungeonFloor, DungeonDifficult,
            AccountLevel)
    static constexpr FieldCheck checks[]{
        {.fields = "Description", .needed = true, .when = "UnlockType"},
        {.fields = "DungeonID", .linksTo = "DungeonConfigs", .zeroIsNone = true},
    };
};

} // namespace game
