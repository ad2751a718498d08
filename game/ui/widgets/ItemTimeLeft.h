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

    /// Goes on after it was out of sight.
    void OnEnabled() override;

protected:
    void UpdateProgress() override;

private:
    std::int64_t end = 0; // 0: nothing was set
    std::function<void()> whenOver;
};

} // namespace game
