/*
 * Posts a copy of the record on the tracking bus, whose listeners are called before this returns.
 */
#include "game/core/events/AttributionEventData.h"

#include "game/core/events/APIEventManager.h"

namespace game {

void PostAttributionEvent(const BaseAttributionEventData& event) {
    APIEventManager::TrackingDispatcher().PostEvent(TrackingEventID::AttributionEvent, event);
}

} // namespace game
