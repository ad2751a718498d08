#pragma once
#include "game/core/Singleton.h"

#include <cstdint>
#include <vector>

namespace game {

/// Something on a screen that counts down in real milliseconds, also while the device sleeps. Must be an engine object
/// or have `Destroyable` as base: it ends with its screen.
struct ITimerListener {
    virtual ~ITimerListener() = default;

    std::int64_t Duration = 0;
    std::int64_t StartTimestamp = 0; // set by `TimerService::Sub`

    /// Each frame until the end, with the share of the duration that has passed.
    virtual void UpdateProgress(float progress) = 0;
    virtual void OnTimerEnded() = 0;
};

/// Runs the countdowns of the whole game.
class TimerService : public helper::PersistentSingleton<TimerService> {
public:
    /// Starts the countdown; one that runs starts anew.
    void Sub(ITimerListener& listener);
    void Unsub(ITimerListener& listener);
    bool IsSub(const ITimerListener& listener) const;

    void OnFrame() override;

private:
    void UpdateListener(ITimerListener& listener);
    static std::int64_t GameTimestamp(); // since an arbitrary moment

    std::vector<engine::Ref<ITimerListener>> _listeners; // blanks are taken out after each frame
};

} // namespace game
