#include "game/backend/clients/APIQuest.h"

#include "game/backend/models/QuestModels.h"

namespace game {

using engine::CancelToken;
using engine::Task;

Task<std::vector<DailyQuestDataModel>> APIQuest::GetDailyQuestData() const {
    return Request<std::vector<DailyQuestDataModel>>({.path = "v1/quest/daily-quest-data", .selectToken = "data"});
}

Task<std::vector<DailyQuestUserDataModel>> APIQuest::GetDailyQuestUserData() const {
    return Request<std::vector<DailyQuestUserDataModel>>(
        {.path = "v1/quest/daily-quest", .selectToken = "data.data.data.quests"});
}

Task<std::int64_t> APIQuest::GetDailyQuestUserTimeLeft() const {
    return Request<std::int64_t>({.path = "v1/quest/daily-quest", .selectToken = "data.time_left"});
}

Task<> APIQuest::ClaimDailyQuest(std::string quest_id) const {
    co_await RequestJObject(
        {.path = "v1/quest/claim-daily-quest", .data = CreatePostBodyData({{"quest_id", quest_id}})});
}

Task<std::vector<std::shared_ptr<AchievementDataModel>>> APIQuest::GetAchievement(CancelToken cancel) const {
    return Request<std::vector<std::shared_ptr<AchievementDataModel>>>(
        {.path = "v1/achievement/my", .selectToken = "data", .cancel = cancel});
}

Task<> APIQuest::PostClaimAchievement(std::string questId, CancelToken cancel) const {
    co_await RequestJObject(
        {.path = "v1/achievement/claim-reward", .data = CreatePostBodyData({{"quest_id", questId}}), .cancel = cancel});
}

} // namespace game
