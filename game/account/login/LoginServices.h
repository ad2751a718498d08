#pragma once
#include "engine/core/App.h"
#include "engine/core/Task.h"

#include <functional>

namespace game {

/// What the login wants of the arena, for players who come back into a running match. The arena fills it when the game
/// starts.
struct LoginServices {
    std::function<engine::Task<>()> preloadArena;
};

inline const engine::PerApp<LoginServices> loginServices;

} // namespace game
