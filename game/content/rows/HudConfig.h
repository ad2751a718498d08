#pragma once
#include "engine/data/Reflect.h"
#include "game/content/FieldCheck.h"

namespace game {

/// Where the bar above a unit's head is.
struct HudConfig {
    int HudID = 0;
    float PositionX = 0; // from the unit
    float PositionY = 0;
    float PositionZ = 0;
    float RotationX = 0; // degrees
    float RotationY = 0;
    float RotationZ = 0;
    bool UseBossHpBar = false; // the screen shows a bar for the boss instead

    REFLECT(HudConfig, HudID, PositionX, PositionY, PositionZ, RotationX, RotationY, RotationZ, UseBossHpBar)
    static constexpr FieldCheck checks[]{{.fields = "PositionY", .needed = true}};
};

} // namespace game
