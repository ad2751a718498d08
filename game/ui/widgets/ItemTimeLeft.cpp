#include "game/ui/widgets/ItemTimeLeft.h"

#include "engine/data/TextFormat.h"
#include "game/core/time/ExtensionTime.h"
#include "game/core/time/ServiceTime.h"

namespace game {

void ItemTimeLeft::SetEnd(std::int64_t unixTime, std::function<void()> onEnd) {
    end = unixTime;
    whenOver = std::move(onEnd);
    SetDuration(end - ServiceTime::CurrentUnixTime(), whenOver);
}

void ItemTimeLeft::OnEnabled() {
    if (end != 0) SetDuration(end - ServiceTime::CurrentUnixTime(), whenOver);
}

void ItemTimeLeft::UpdateProgress() {
    ItemTimer::UpdateProgress();
    std::int64_t left = Duration();
    const std::string time =
        left < ServiceTime::TotalSecondsInDay
            ? fmt::format("<color=#63E8A8>{}</color>", ExtensionTime::CalculateRefreshTime(static_cast<float>(left)))
            : fmt::format("{}d {}h", left / ServiceTime::TotalSecondsInDay,
                          left % ServiceTime::TotalSecondsInDay / 3600);
    textTime->text = engine::FormatText(format, time);
}

} // namespace game
