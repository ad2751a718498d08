#pragma once
#include "engine/core/App.h"

#include <optional>

namespace game {

/// What the developers' panels put in the place of a floor's own choices.
struct CheatData {
    std::optional<int> OverrideLevelID;
    std::optional<int> OverrideThemeID;
    bool UseOverrideCameraConfig = false;
    int OverrideCameraConfigId = -1;
    int MeleeCreepIDShouldSpawn = -1;
    int RangedCreepIDShouldSpawn = -1;
};
inline const engine::PerApp<CheatData> cheatData;

} // namespace game
