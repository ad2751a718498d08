/*
 * Builds one button-click record from the given event name and posts it to the tracking
 * dispatcher. Between calls only the name and the local timestamp differ; the other fields set
 * here are the same for every tap.
 */
#include "game/ui/SpecialExtensionTracking.h"

#include "game/core/UINameType.h"
#include "game/core/events/APIEventManager.h"
#include "game/core/events/TrackingData.h"
#include "game/core/time/ServiceTime.h"
#include "game/core/time/TimeUtil.h"

namespace game {

void SpecialExtensionTracking::TrackingButtonEvent(const std::string& eventName) {
    ButtonClickTrackingData click;
    click.targetScreen = engine::EnumName(UINameType::Undefined);
    click.eventId = "event-id";
    click.eventType = "v2mobile_buttonClickEvent";
    click.eventName = eventName;
    click.createdAt = TimeUtil::ToTimestamp(ServiceTime::LocalTime());
    APIEventManager::TrackingDispatcher().PostEvent(TrackingEventID::ButtonClick, click);
}

} // namespace game
