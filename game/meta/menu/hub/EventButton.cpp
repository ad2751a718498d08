/*
 * Runs the entry of one timed event with three timers: until it starts, until it ends, and until
 * its results go away. Init reads the event's state and passes it to SetShowing and SetWaiting,
 * which start the timers for their own part. When such a timer ends, it calls the same setter with
 * false, to hide the entry or to open it. The time until the event's end goes through SetTimeLeft,
 * which each subclass writes to its own field of the session.
 */
#include "game/meta/menu/hub/EventButton.h"

#include "game/backend/core/APIManager.h"
#include "game/backend/models/EventModels.h"
#include "game/core/time/ExtensionTime.h"
#include "game/session/APIData.h"
#include "game/session/BaseEventViewModel.h"
#include "game/ui/widgets/Countdown.h"

#include <algorithm>

using namespace engine;

namespace game {

// The timers report what is left as a fraction in single precision, which is too coarse for a wait of days.
static std::int64_t MillisecondsUntil(std::int64_t unixTime) {
    // The argument is in seconds, the result in milliseconds, and a moment already past gives 0.
    // With the clock at 98,500 ms, second 100 is 1,500 ms away.
    return std::max<std::int64_t>(unixTime * 1000 - TimeUtil::ToTimestamp(ServiceTime::CurrentTime()), 0);
}

EventButton::EventButton(SceneObject& entry, std::shared_ptr<const BaseEventModel> event)
    : go(&entry), goNotify(entry.Find("icn_notify")), icn(entry.Find("icn_btn")->GetComponent<Image>()),
      txtTime(entry.Find("txt_time")->GetComponent<Text>()), btn(entry.GetComponent<Button>()),
      baseEvent(std::move(event)) {
    // The listeners capture `this`, so the object must stay at its address while its timers run.
    baseEventTime.UpdateProgressListener = [this](auto...) { SetTimeLeft(MillisecondsUntil(baseEvent->DateTimeEnd)); };
    baseEventWaitTime.UpdateProgressListener = [this](auto...) {
        ShowWaitTime(MillisecondsUntil(baseEvent->DateTimeStart));
    };
    baseEventWaitTime.EndListener = [this] { SetWaiting(false); };
    baseEventEndShowTime.EndListener = [this] { SetShowing(false); };
}

void EventButton::Init() {
    // Without an event both state checks have to answer no, because the setters read the event's
    // times whenever they are given true.
    const bool isShowing = BaseEventViewModel::IsShowingEvent(baseEvent.get());
    if (baseEvent) baseEventTime.StartSub(MillisecondsUntil(baseEvent->DateTimeEnd));
    SetShowing(isShowing);
    SetWaiting(BaseEventViewModel::IsWaitingEvent(baseEvent.get()));
    if (go && isShowing && BaseEventViewModel::IsCompleteEvent(baseEvent.get()))
        goNotify->SetActive(!baseEvent->claimed);
}

void EventButton::SetShowing(bool isShowing) {
    if (!go) return;
    go->SetActive(isShowing);
    if (isShowing) baseEventEndShowTime.StartSub(MillisecondsUntil(baseEvent->ShowTimeEnd));
}

void EventButton::SetWaiting(bool isWaiting) {
    if (!go) return;
    icn->SetValue("grey", isWaiting ? 1 : 0);
    btn->interactable = !isWaiting;
    txtTime->GetObject().SetActive(isWaiting);
    if (isWaiting) baseEventWaitTime.StartSub(MillisecondsUntil(baseEvent->DateTimeStart));
}

void EventButton::ShowWaitTime(std::int64_t milliseconds) {
    const std::int64_t seconds = milliseconds / 1000;
    // The text is rewritten only when the whole second changes: 61,900 ms and 61,200 ms both give
    // 61, so the second call ends here.
    if (!go || std::exchange(curTimeLeft, seconds) == seconds) return;
    txtTime->text = "Open in <color=green>" + Countdown::Clock(seconds);
}

void RacingEventButton::SetTimeLeft(std::int64_t timeLeft) {
    APIManager::Data().EventViewModel->RaceTimeLeft = timeLeft;
}

void SurvivalEventButton::SetTimeLeft(std::int64_t timeLeft) {
    APIManager::Data().EventViewModel->SurvivalTimeLeft = timeLeft;
}

} // namespace game
