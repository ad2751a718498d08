#pragma once
#include "engine/data/Reflect.h"
#include "game/content/DungeonProgress.h"
#include "game/content/FieldCheck.h"

#include <span>
#include <string>

namespace game {

/// Opens a dungeon to those who have come far enough in an earlier one.
struct DungeonUnlockCondition {
    int ID = 0;
    int previousDungeonID = 0;
    int unlockedLevel = 0; // the floor to reach there
    std::string lockFormat = "Unlock when complete {0}";

    REFLECT(DungeonUnlockCondition, ID, previousDungeonID, unlockedLevel, lockFormat)
    static constexpr FieldCheck checks[]{
        {.fields = "previousDungeonID", .linksTo = "DungeonConfigs", .min = 0},
        {.fields = "unlockedLevel lockFormat", .needed = true},
    };

    bool ValidateCondition(std::span<const DungeonProgress> history) const;
    /// What players read on the locked dungeon.
    std::string GetLockReason() const;
};

} // namespace game
