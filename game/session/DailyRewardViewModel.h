#pragma once
#include "game/backend/models/DailyModels.h"
#include "game/session/ViewModel.h"

#include <cstdint>

namespace game {

/// The rewards for playing each day.
class DailyRewardViewModel : public ViewModel<> {
public:
    std::shared_ptr<DailyRewardData> dailyRewardData; // as last fetched

    /// For a refresh that nobody waits for: it cancels no other fetch.
    engine::Task<> Refresh();

    // A newer call cancels the one before; neither touches the other.
    engine::Task<std::shared_ptr<DailyRewardData>> GetDailyRewardData();
    /// Fetch the rewards afterwards.
    engine::Task<game::ClaimDailyRewardData> ClaimDailyRewardData(std::int32_t day);

private:
    engine::CancelSource fetching, claiming;
};

} // namespace game
