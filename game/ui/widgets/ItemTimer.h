#pragma once
#include "engine/core/Event.h"
#include "engine/data/Reflect.h"
#include "engine/tween/Tween.h"
#include "engine/ui/Text.h"

#include <chrono>
#include <cstdint>
#include <functional>

namespace game {

/// Counts down to something, second by second, also while the device sleeps. It stops when it is switched off.
class ItemTimer : public engine::Component {
public:
    engine::Ref<engine::Text> textTime;
    REFLECT(ItemTimer, textTime)

    /// The end of any countdown.
    static engine::Event<>& OnEndTimer();

    void SetDuration(std::int64_t seconds, std::function<void()> onEnd = {});

    void OnDisabled() override { ticking.Kill(); }

protected:
    /// A second has passed.
    virtual void UpdateProgress();
    std::int64_t Duration() const { return _duration; }
    bool IsTicking() const { return ticking.IsRunning(); }

private:
    void End();

    std::int64_t SecondsPassed() const;

    std::int64_t _duration = 0;            // seconds left
    std::int64_t length = 0;               // seconds in all
    std::chrono::microseconds startedAt{}; // by `Clock::Uptime`
    std::function<void()> OnManualEndTimer;
    engine::Tween ticking;
};

} // namespace game
