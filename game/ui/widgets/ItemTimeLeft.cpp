#include "game/ui/widgets/ItemTimeLeft.h"

#include "engine/data/TextFormat.h"
#include "game/core/time/ServiceTime.h"

namespace game {

void ItemTimeLeft::SetEnd(std::int64_t unixTime, std::function<void()> onEnd) {
    countdown.Start(
        unixTime, [this](std::int64_t left) { ShowTime(left); }, std::move(onEnd));
}

void ItemTimeLeft::Clear() {
    countdown.Stop();
    textTime->text = engine::FormatText(format, "--");
}

void ItemTimeLeft::ShowTime(std::int64_t secondsLeft) {
    constexpr int day = ServiceTime::TotalSecondsInDay;
    const std::string time = secondsLeft < day ? fmt::format("<color=#63E8A8>{}</color>", Countdown::Clock(secondsLeft))
                                               : fmt::format("{}d {}h", secondsLeft / day, secondsLeft % day / 3600);
    textTime->text = engine::FormatText(format, time);
}

} // namespace game
