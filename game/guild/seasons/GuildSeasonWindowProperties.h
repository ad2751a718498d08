#pragma once
#include "engine/screens/ScreenController.h"

namespace game {

struct GuildSeasonWindowProperties : engine::WindowProperties {
    bool isEndSeason = false; // only its results are left
};

} // namespace game
