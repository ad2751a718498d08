#pragma once
#include "game/backend/models/DailyModels.h"
#include "game/session/ViewModel.h"

namespace game {

/// The gift wheel of the day.
class OnlineGiftViewModel : public ViewModel<> {
public:
    std::shared_ptr<OnlineGiftData> onlineGiftData; // as last fetched

    /// For a refresh that nobody waits for: it cancels no other fetch.
    engine::Task<> Refresh();
    /// A newer call cancels the one before.
    engine::Task<std::shared_ptr<OnlineGiftData>> GetOnlineGiftData();

    // Fetch the wheel afterwards.
    engine::Task<OnlineGiftRollResultData> Roll() const;
    engine::Task<bool> ForceEnableRoll() const; // allows one more after an ad
    /// Whether an ad was watched of which the server doesn't know yet.
    bool IsRollAwaited() const;

private:
    engine::CancelSource fetching;
};

} // namespace game
