#pragma once
#include "engine/core/App.h"
#include "engine/core/Task.h"

#include <functional>
#include <string>

namespace game {

/// The few things that the session wants from parts of the game that stand on it. They fill it when the game starts.
struct SessionServices {
    std::function<void()> initUserInventory;      // counts the player's items anew, from the profile
    std::function<void()> initUserEquipInventory; // sorts the player's equipment anew
    /// The player's own code at the maker's referral service.
    std::function<engine::Task<std::string>()> getReferralCode;
};

inline const engine::PerApp<SessionServices> sessionServices;

} // namespace game
