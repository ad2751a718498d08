#pragma once
#include "game/core/Hook.h"

namespace game {

struct ShopBundleDataModel;

/// What the session wants from the shop, which fills it when the game starts.
struct SessionServices {
    /// Shows what the player got with a bundle.
    Hook<void(const ShopBundleDataModel&)> showReward{"sessionServices->showReward", [](auto&) {}};
    /// Leads to where more of an item is sold: energy, gold or gems.
    Hook<void(int)> sellMore{"sessionServices->sellMore", [](int) {}};
};

inline const Hooks<SessionServices> sessionServices;

} // namespace game
