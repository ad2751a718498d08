#pragma once
#include "engine/core/App.h"
#include "engine/core/Task.h"

#include <functional>
#include <string>

namespace game {

struct ShopBundleDataModel;

/// The few things that the session wants from parts of the game that stand on it. They fill it when the game starts.
struct SessionServices {
    std::function<void()> initUserInventory = [] {};      // counts the player's items anew, from the profile
    std::function<void()> initUserEquipInventory = [] {}; // sorts the player's equipment anew
    /// The player's own code at the maker's referral service.
    std::function<engine::Task<std::string>()> getReferralCode;

    // The shop
    std::function<bool(const std::string& placement)> canShowRewardedAd = [](auto&) { return false; };
    std::function<void(const std::string& eventName)> trackButton = [](auto&) {}; // for analytics
    /// Shows what the player got with a bundle.
    std::function<void(const ShopBundleDataModel&)> showReward = [](auto&) {};
};

inline const engine::PerApp<SessionServices> sessionServices;

} // namespace game
