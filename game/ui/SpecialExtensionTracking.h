#pragma once
#include <string>

namespace game {

/// Tells analytics of taps that code reports by itself.
class SpecialExtensionTracking {
public:
    static void TrackingButtonEvent(const std::string& eventName);
    static void TrackingButtonWatchAds() { TrackingButtonEvent("[Energy Popup]Ads"); }
    static void TrackingButtonBuy() { TrackingButtonEvent("[Energy Popup]Buy"); }
};

} // namespace game
