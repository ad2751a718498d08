/*
 * Keeps the two buses in an unnamed namespace, so code elsewhere reaches them through the
 * accessors, which return references, not copies.
 */
#include "game/core/events/APIEventManager.h"

#include "engine/core/App.h"

namespace game {
namespace {

engine::PerApp<EventDispatcher> dispatcher;
engine::PerApp<EventDispatcherT<TrackingEventID>> trackingDispatcher;

} // namespace

EventDispatcher& APIEventManager::Dispatcher() {
    return *dispatcher;
}
EventDispatcherT<TrackingEventID>& APIEventManager::TrackingDispatcher() {
    return *trackingDispatcher;
}

} // namespace game
