/*
 * Runs the inherited timer towards the event's start or its end, with a title to match. When the
 * wait for the start is over, the same event goes through SetData again.
 */
#include "game/ui/widgets/ItemButtonEvent.h"

#include "game/core/time/ServiceTime.h"
#include "game/ui/lookups/Localization.h"

namespace game {

void ItemButtonEvent::SetData(const ModelApiEvent& newEvent) {
    event = newEvent;
    isComing = !event.IsStarted() && !event.IsEnded();
    textTitle->text = Localization::Get(isComing ? TextId::Common_ComingSoon : textId);
    // Negative for an event that is over, so the first UpdateProgress, called from SetDuration,
    // already ends the timer.
    SetDuration((isComing ? event.date_time_start : event.date_time_end) - ServiceTime::CurrentUnixTime());
}

void ItemButtonEvent::UpdateProgress() {
    ItemTimer::UpdateProgress();
    // At 0 the timer still ticks once more; a coming event is set anew only after that tick has
    // stopped it.
    if (Duration() > 0) return;
    if (!isComing || event.IsEnded()) {
        textTime->text = Localization::Get(TextId::Common_EventEnded);
    } else if (!IsTicking()) {
        SetData(event); // it begins, or the server's clock is a moment behind
    }
}

} // namespace game
