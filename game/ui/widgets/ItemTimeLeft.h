#pragma once
#include "engine/data/Reflect.h"
#include "engine/ui/Text.h"
#include "game/ui/widgets/Countdown.h"

#include <string>

namespace game {

/// Counts down to the end of something that runs for days: "2d 4h", and on its last day "03:25:07" in green.
class ItemTimeLeft final : public engine::Component {
public:
    engine::Ref<engine::Text> textTime;
    std::string format = "{0}"; // takes the time
    REFLECT(ItemTimeLeft, textTime, format)

    /// By the server's clock. Goes on after it was out of sight.
    void SetEnd(std::int64_t unixTime, std::function<void()> onEnd = {});
    /// Stops it and shows no time.
    void Clear();

private:
    void ShowTime(std::int64_t secondsLeft);

    Countdown countdown{*this};
};

} // namespace game
