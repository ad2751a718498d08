/*
 * Turns button clicks, windows coming in and objects being switched on into records on the
 * tracking bus. Each signal leads to TriggerTrackingEvent, which joins CommonFields with the
 * tracker's own data and posts the result at once. OnCreated makes the subscriptions, so the
 * layout's references must be filled in by then.
 */
#include "game/account/tracking/UITrackers.h"

#include "engine/core/Log.h"
#include "engine/core/SceneObject.h"
#include "engine/screens/ScreenController.h"
#include "game/core/events/APIEventManager.h"
#include "game/core/events/TrackingData.h"
#include "game/core/time/ServiceTime.h"
#include "game/core/time/TimeUtil.h"

using namespace engine;

namespace game {

static void LogMissingWindow() {
    Log::Error("selecting screen is not valid window");
}

std::int64_t AUITracker::GetCurrentTime() {
    return TimeUtil::ToTimestamp(ServiceTime::LocalTime());
}

BaseTrackingData AUITracker::CommonFields() const {
    return {GenerateEventId(), eventType, eventName, GetCurrentTime(), extraJson};
}

void AUITracker::PostScreenView(std::string screenName, bool onlyAttribution) const {
    const std::int64_t now = GetCurrentTime();
    // One clock reading fills both times of the view, so they are equal. CommonFields reads the
    // clock again for its own field.
    const ScreenViewTrackingData view{CommonFields(), std::move(screenName), now, now, onlyAttribution};
    APIEventManager::TrackingDispatcher().PostEvent(TrackingEventID::ScreenView, view);
}

void UI_ButtonTracker::OnCreated() {
    button->onClick.Add(this, &UI_ButtonTracker::TriggerTrackingEvent);
}

void UI_ButtonTracker::TriggerTrackingEvent() {
    // Rebuilt at each click, before CommonFields copies it, so an eventName from the layout is
    // replaced. Category "shop" on an object "Buy" gives "[shop] Buy"; without a category it is
    // "Buy".
    eventName = category.empty() ? Name() : fmt::format("[{}] {}", category, Name());
    const ButtonClickTrackingData click{CommonFields(), std::string(EnumName(nextUINameType))};
    APIEventManager::TrackingDispatcher().PostEvent(TrackingEventID::ButtonClick, click);
}

void UI_ScreenTracker::OnCreated() {
    WindowScreen* window = trackingWindow ? trackingWindow->GetComponent<WindowScreen>() : nullptr;
    // Remembered so that OnDestroyed can repeat the error without looking for the window again.
    hasWindow = window != nullptr;
    if (!hasWindow) return LogMissingWindow();
    window->inTransitionFinished.Add(this, &UI_ScreenTracker::TriggerTrackingEvent);
}

void UI_ScreenTracker::OnDestroyed() {
    if (!hasWindow) LogMissingWindow();
}

void UI_ScreenTracker::TriggerTrackingEvent() {
    PostScreenView(std::string(EnumName(windowType)), onlyAttribution);
}

} // namespace game
