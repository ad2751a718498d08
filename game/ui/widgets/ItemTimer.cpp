/*
 * Ticks by an endless one-second tween, but works out the time left from the uptime clock, so late
 * ticks do not add up. SetDuration starts it over, UpdateProgress shows the time, and End stops
 * the tween before it tells the event and the callback.
 */
#include "game/ui/widgets/ItemTimer.h"

#include "engine/core/App.h"
#include "game/core/extensions/ExtensionString.h"

using namespace engine;

namespace game {
namespace {

const PerApp<Event<>> onEndTimer;

} // namespace

Event<>& ItemTimer::OnEndTimer() {
    return *onEndTimer;
}

void ItemTimer::SetDuration(std::int64_t seconds, std::function<void()> onEnd) {
    length = seconds;
    startedAt = App::Current().GetClock().Uptime();
    OnManualEndTimer = std::move(onEnd);
    ticking.Kill();
    ticking = StartSequence(*this).AppendInterval(1).AppendCall([this] { UpdateProgress(); }).SetLoops(Tween::endless);
    UpdateProgress();
}

std::int64_t ItemTimer::SecondsPassed() const {
    using namespace std::chrono;
    constexpr milliseconds early(100); // by which a tick may come too soon
    // A tick at 0.95 seconds thus counts as 1 passed.
    return floor<seconds>(App::Current().GetClock().Uptime() - startedAt + early).count();
}

void ItemTimer::UpdateProgress() {
    // One less than what remains: a length of 10 starts at 9, shows 0 after 9 seconds and ends
    // after 10.
    _duration = length - SecondsPassed() - 1;
    if (_duration < 0) End();
    textTime->text = ExtensionString::ToTime(_duration);
}

void ItemTimer::End() {
    _duration = 0;
    ticking.Kill(); // first: whoever hears of the end may start it anew
    // Taken out before anyone is told, so a callback set by a restart meanwhile is kept.
    auto onEnd = std::exchange(OnManualEndTimer, nullptr);
    OnEndTimer().Post();
    if (onEnd) onEnd();
}

} // namespace game
