#include "game/backend/clients/APIGame.h"
#include "game/backend/models/DailyModels.h"

namespace game {

using engine::CancelToken;
using engine::Task;

Task<std::shared_ptr<DailyRewardData>> APIGame::GetDailyRewardData(CancelToken cancel) const {
    return Request<std::shared_ptr<DailyRewardData>>(
        {.path = "v1/daily-reward/today", .selectToken = "data", .cancel = cancel});
}

Task<ClaimDailyRewardData> APIGame::PostClaimDailyReward(std::int32_t day, CancelToken cancel) const {
    return RequestRequired<ClaimDailyRewardData>({.path = "v1/daily-reward/claim-reward",
                                                  .selectToken = "data",
                                                  .data = CreatePostBodyData({{"day", day}}),
                                                  .cancel = cancel});
}

Task<std::vector<LunarCheckInData>> APIGame::GetCheckInLunarVentData() const {
    return Request<std::vector<LunarCheckInData>>(
        {.path = "v1/daily-reward/valentine-lunar/reward", .selectToken = "data"});
}

Task<bool> APIGame::CheckInLunarEvent(std::string event_id, std::int32_t day) const {
    return Request<bool>({.path = "v1/daily-reward/valentine-lunar/checkin",
                          .selectToken = "status",
                          .data = CreatePostBodyData({{"event_id", event_id}, {"day", day}})});
}

Task<std::shared_ptr<OnlineGiftData>> APIGame::GetOnlineGiftData(CancelToken cancel) const {
    return Request<std::shared_ptr<OnlineGiftData>>(
        {.path = "v1/online-gift/today", .selectToken = "data", .cancel = cancel});
}

Task<OnlineGiftRollResultData> APIGame::PostOnlineGiftRoll(CancelToken cancel) const {
    return RequestRequired<OnlineGiftRollResultData>(
        {.path = "v1/online-gift/roll", .selectToken = "data", .method = RequestVerb::Post, .cancel = cancel});
}

Task<bool> APIGame::PostEnableRoll(CancelToken cancel) const {
    return Request<bool>({.path = enableRollPath,
                          .selectToken = "status",
                          .method = RequestVerb::Post,
                          .cancel = cancel,
                          .mustArrive = true});
}

Task<> APIGame::UserSeenAd(std::string adId, CancelToken cancel) const {
    co_await RequestJObject(
        {.path = "v1/ads/seen-ads", .data = CreatePostBodyData({{"ads_id", adId}}), .cancel = cancel});
}

} // namespace game
