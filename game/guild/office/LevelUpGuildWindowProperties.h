#pragma once
#include "engine/screens/ScreenController.h"

#include <cstdint>
#include <functional>

namespace game {

struct LevelUpGuildWindowProperties : engine::WindowProperties {
    std::int64_t requireTrophies = 0;
    std::int64_t requireGems = 0;
    std::int64_t currentTrophies = 0; // the guild's
    std::int64_t currentGem = 0;      // the player's
    std::function<void(bool isAffordable)> levelUpAction;
};

} // namespace game
