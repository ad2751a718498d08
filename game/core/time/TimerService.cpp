#include "game/core/time/TimerService.h"

#include <algorithm>

namespace game {

void TimerService::Sub(ITimerListener& listener) {
    listener.StartTimestamp = GameTimestamp();
    Unsub(listener);
    _listeners.emplace_back(&listener);
}

void TimerService::Unsub(ITimerListener& listener) {
    std::replace(_listeners.begin(), _listeners.end(), engine::Ref(&listener), engine::Ref<ITimerListener>());
}

bool TimerService::IsSub(const ITimerListener& listener) const {
    return std::find(_listeners.begin(), _listeners.end(), &listener) != _listeners.end();
}

void TimerService::OnFrame() {
    // The last first: who comes in meanwhile begins with the next frame.
    for (std::size_t i = _listeners.size(); i-- > 0;) {
        if (ITimerListener* listener = _listeners[i].Get()) UpdateListener(*listener);
    }
    std::erase(_listeners, nullptr);
}

void TimerService::UpdateListener(ITimerListener& listener) {
    std::int64_t elapsed = GameTimestamp() - listener.StartTimestamp;
    if (elapsed >= listener.Duration) {
        Unsub(listener); // first, so that it may start again
        listener.OnTimerEnded();
    } else {
        listener.UpdateProgress(static_cast<float>(elapsed) / static_cast<float>(listener.Duration));
    }
}

std::int64_t TimerService::GameTimestamp() {
    using namespace std::chrono;
    return duration_cast<milliseconds>(engine::App::Current().GetClock().Uptime()).count();
}

} // namespace game
