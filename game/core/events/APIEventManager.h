#pragma once
#include "game/core/events/EventDispatcher.h"
#include "game/core/events/EventID.h"
#include "game/core/events/TrackingEventID.h"

namespace game {

using EventDispatcher = EventDispatcherT<EventID>;

/// The two buses on which the parts of the game tell each other what happens.
class APIEventManager {
public:
    static EventDispatcher& Dispatcher();
    static EventDispatcherT<TrackingEventID>& TrackingDispatcher();
};

} // namespace game
