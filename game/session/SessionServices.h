#pragma once
#include "engine/core/Task.h"
#include "game/core/Hook.h"

#include <string>

namespace game {

struct ShopBundleDataModel;

/// The few things that the session wants from parts of the game that stand on it. They fill it when the game starts.
struct SessionServices {
    Hook<void()> initUserInventory{"sessionServices->initUserInventory",
                                   [] {}}; // counts the player's items anew, from the profile
    Hook<void()> initUserEquipInventory{"sessionServices->initUserEquipInventory",
                                        [] {}}; // sorts the player's equipment anew
    /// The player's own code at the maker's referral service.
    Hook<engine::Task<std::string>()> getReferralCode{"sessionServices->getReferralCode"};

    // The shop
    Hook<bool(const std::string& placement)> canShowRewardedAd{"sessionServices->canShowRewardedAd",
                                                               [](auto&) { return false; }};
    Hook<void(const std::string& eventName)> trackButton{"sessionServices->trackButton", [](auto&) {}}; // for analytics
    /// Shows what the player got with a bundle.
    Hook<void(const ShopBundleDataModel&)> showReward{"sessionServices->showReward", [](auto&) {}};
};

inline const Hooks<SessionServices> sessionServices;

} // namespace game
