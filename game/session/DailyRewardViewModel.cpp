#include "game/session/DailyRewardViewModel.h"

#include "game/backend/clients/APIGame.h"

namespace game {

using engine::Task;

Task<std::shared_ptr<DailyRewardData>> DailyRewardViewModel::GetDailyRewardData() {
    dailyRewardData = co_await API::APIGame->GetDailyRewardData(fetching.Restart());
    co_return dailyRewardData;
}

Task<> DailyRewardViewModel::Refresh() {
    dailyRewardData = co_await API::APIGame->GetDailyRewardData(fetching.Token());
}

Task<ClaimDailyRewardData> DailyRewardViewModel::ClaimDailyRewardData(std::int32_t day) {
    return API::APIGame->PostClaimDailyReward(day, claiming.Restart());
}

} // namespace game
