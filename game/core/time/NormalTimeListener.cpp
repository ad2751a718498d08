#include "game/core/time/NormalTimeListener.h"

namespace game {

void NormalTimeListener::StartSub(std::int64_t milliseconds) {
    Duration = milliseconds;
    TimerService::Instance().Sub(*this);
}

void NormalTimeListener::UnSub() {
    if (TimerService* service = TimerService::TryInstance()) service->Unsub(*this);
}

void NormalTimeListener::UpdateProgress(float progress) {
    if (!UpdateProgressListener) return;
    UpdateProgressListener(progress, static_cast<std::int64_t>((1 - progress) * static_cast<float>(Duration)));
}

void NormalTimeListener::OnTimerEnded() {
    if (EndListener) EndListener();
}

} // namespace game
