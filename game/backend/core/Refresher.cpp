#include "game/backend/core/Refresher.h"

#include "engine/core/Loop.h"
#include "game/backend/core/Failures.h"

#include <algorithm>

using namespace engine;

namespace game {

void Refresher::Request() {
    isRequested = true;
    if (!running.IsRunning() && !isStarting) {
        isStarting = true;
        running = Run();
        isStarting = false;
    }
}

Task<> Refresher::Run() {
    constexpr double shortestPause = 1, firstRetryPause = 5, longestPause = 60; // seconds
    double pause = shortestPause;
    while (isRequested) {
        co_await Until([this] { return screen.IsActive(); });
        if (!std::exchange(isRequested, false)) co_return;

        const bool isQuiet = onFailure == OnFailure::Log || pause > shortestPause;
        Task<bool> attempt = isQuiet ? Logged(fetch()) : Shown(fetch());
        if (co_await attempt) {
            pause = shortestPause;
        } else {
            pause = std::clamp(pause * 2, firstRetryPause, longestPause);
            isRequested = true;
        }
        co_await Delay(pause, TimeKind::Unscaled);
    }
}

} // namespace game
