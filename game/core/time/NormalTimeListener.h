#pragma once
#include "game/core/time/TimerService.h"

#include <functional>

namespace game {

/// A countdown for a screen that keeps it as a member.
///
///     refresh.EndListener = [this] { Reload(); };
///     refresh.StartSub(30000);
class NormalTimeListener : public engine::Destroyable, public ITimerListener {
public:
    std::function<void(float progress, std::int64_t remainingMilliseconds)> UpdateProgressListener;
    std::function<void()> EndListener;

    void StartSub(std::int64_t milliseconds);
    void UnSub();

private:
    void UpdateProgress(float progress) override;
    void OnTimerEnded() override;
};

} // namespace game
