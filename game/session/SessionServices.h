#pragma once
#include "engine/core/App.h"

#include <functional>

namespace game {

/// The few things that the session wants from parts of the game that stand on it. They fill it when the game starts.
struct SessionServices {
    std::function<void()> initUserInventory;      // counts the player's items anew, from the profile
    std::function<void()> initUserEquipInventory; // sorts the player's equipment anew
};

inline const engine::PerApp<SessionServices> sessionServices;

} // namespace game
