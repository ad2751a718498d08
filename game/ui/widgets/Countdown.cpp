/*
 * Runs a coroutine that reports the seconds left until a deadline on the server's clock and then
 * calls the end callback. Start hands Run a token from `running`, through which a newer countdown
 * or Stop ends it.
 */
#include "game/ui/widgets/Countdown.h"

#include "engine/core/Loop.h"
#include "game/core/extensions/ExtensionString.h"
#include "game/core/time/ServiceTime.h"

#include <algorithm>

using namespace engine;

namespace game {

std::string Countdown::Clock(std::int64_t seconds) {
    return ExtensionString::ToTime(std::max<std::int64_t>(seconds, 0));
}

std::int64_t Countdown::In(std::int64_t seconds) {
    return ServiceTime::CurrentUnixTime() + seconds;
}

void Countdown::Start(std::int64_t unixDeadline, Show show, std::function<void()> onEnd) {
    engine::Start(Run(unixDeadline, std::move(show), std::move(onEnd), running.Restart()));
}

Task<> Countdown::Run(std::int64_t deadline, Show show, std::function<void()> onEnd, CancelToken cancel) {
    auto secondsLeft = [deadline] { return std::max<std::int64_t>(deadline - ServiceTime::CurrentUnixTime(), 0); };
    std::int64_t shown = 0;
    do {
        shown = secondsLeft();
        if (show) show(shown);
        co_await NextFrame(cancel);
        // Seconds that pass while the holder is hidden are not replayed: after 10 the next one
        // shown may be 4. At 0 it waits only for the holder to be active.
        co_await Until([&] { return holder.IsActive() && (shown == 0 || secondsLeft() != shown); }, cancel);
    } while (shown > 0);
    if (onEnd) onEnd();
}

} // namespace game
