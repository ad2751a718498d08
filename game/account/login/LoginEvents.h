#pragma once
#include "game/core/events/APIEventManager.h"
#include "game/core/events/AttributionCustomEvents.h"
#include "game/core/events/AttributionEventData.h"

#include <string>

namespace game {

/// Tells marketing how far a player has come into the game: one of `AttributionCustomEvents`.
inline void PostLoginEvent(const std::string& eventName) {
    APIEventManager::TrackingDispatcher().PostEvent(TrackingEventID::AttributionEvent,
                                                    BaseAttributionEventData{.eventName = eventName});
}

} // namespace game
