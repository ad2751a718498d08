#pragma once
#include "engine/services/Ads.h"

#include <functional>
#include <string>

namespace game {

/// Asks for a full-screen ad; shared until it closes.
struct ShowAdEventData {
    engine::AdKind adType{};
    std::string adItemName; // its placement
    std::function<void(const std::string& reason)> errorCallback;
    std::function<void(const ShowAdEventData&)> onAdClosed; // of a rewarded ad
    bool isRewarded = false;                                // the player has watched it to its end
};

} // namespace game
