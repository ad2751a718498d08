/*
 * Feeds each second of a Countdown into the format, with colour markup around the time on the last
 * day. Clear stops the countdown and puts dashes in the time's place.
 */
#include "game/ui/widgets/ItemTimeLeft.h"

#include "engine/data/TextFormat.h"
#include "game/core/time/ServiceTime.h"

namespace game {

void ItemTimeLeft::SetEnd(std::int64_t unixTime, std::function<void()> onEnd) {
    countdown.Start(unixTime, [this](std::int64_t left) { ShowTime(left); }, std::move(onEnd));
}

void ItemTimeLeft::Clear() {
    countdown.Stop();
    textTime->text = engine::FormatText(format, "--");
}

void ItemTimeLeft::ShowTime(std::int64_t secondsLeft) {
    // With exactly one day left the time is still plain; the colour begins a second later.
    const bool isLastDay = secondsLeft < ServiceTime::TotalSecondsInDay;
    const std::string left = Countdown::Clock(secondsLeft);
    const std::string time = isLastDay ? fmt::format("<color=#A7F330>{}</color>", left) : left;
    textTime->text = engine::FormatText(format, time);
}

} // namespace game
