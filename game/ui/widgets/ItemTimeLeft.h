#pragma once
#include "game/ui/widgets/ItemTimer.h"

#include <string>

namespace game {

/// Counts down to the end of something that runs for days: "2d 4h", and on its last day "03:25:07" in green.
class ItemTimeLeft final : public ItemTimer {
public:
    std::string format = "{0}"; // takes the time
    REFLECT_DERIVED(ItemTimeLeft, ItemTimer, format)

    /// By the server's clock.
    void SetEnd(std::int64_t unixTime, std::function<void()> onEnd = {});

protected:
    void UpdateProgress() override;
};

} // namespace game
