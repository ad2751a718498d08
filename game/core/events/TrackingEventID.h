#pragma once
#include "engine/data/Reflect.h"

#include <cstdint>

namespace game {

/// What is told to analytics and attribution on `APIEventManager::TrackingDispatcher()`, with its payload. The numbers
/// are fixed.
enum class TrackingEventID : std::int32_t {
    ButtonClick = 0,         // ButtonClickTrackingData
    CustomEvent = 1,         // CustomTrackingData
    Error = 2,               // ErrorTrackingData
    FindMatch = 3,           // FindMatchTrackingData
    StartMatch = 4,          // StartMatchTrackingData
    Notification = 5,        // NotificationTrackingData
    OpenApp = 6,             // never posted
    QuitApp = 7,             // never posted
    ScreenView = 8,          // ScreenViewTrackingData
    AttributionEvent = 9,    // BaseAttributionEventData
    OnDeepLinkCallback = 10, // DeepLinkParameters
};
REFLECT_ENUM(TrackingEventID, ButtonClick, CustomEvent, Error, FindMatch, StartMatch, Notification, OpenApp, QuitApp,
             ScreenView, AttributionEvent, OnDeepLinkCallback)

} // namespace game
