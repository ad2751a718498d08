#pragma once
#include <string>

namespace game {

/// The player sees another screen.
struct ScreenViewTrackingData {
    std::string screenName; // of its `UINameType`
};

} // namespace game
