#pragma once
#include "engine/data/Reflect.h"

namespace game {

/// What is shown around a unit. Characters have the same in their own row.
struct UnitAdditionalData {
    int HPBarColorID = 0;
    bool ShowBulletBar = false; // its ammunition, above its head
    int HudID = 0;              // row of `HudConfigs`
    float VfxScale = 0;         // of all effects on it

    REFLECT(UnitAdditionalData, HPBarColorID, ShowBulletBar, HudID, VfxScale)
};

} // namespace game
