#include "game/session/QuestViewModel.h"

#include "game/backend/clients/APIQuest.h"
#include "game/backend/core/ReadCurrent.h"

namespace game {

using engine::Task;

Task<> QuestViewModel::GetDailyQuestData() {
    auto quests = co_await API::APIQuest->GetDailyQuestData();
    DicDailyQuestDatas.clear();
    for (DailyQuestDataModel& quest : quests) {
        bool isOfToday = quest.Status.find("Active") != std::string::npos;
        if (isOfToday) DicDailyQuestDatas.try_emplace(quest.quest_id, std::move(quest));
    }
}

Task<std::vector<DailyQuestUserDataModel>> QuestViewModel::GetDailyQuestUserData() {
    DailyQuestUserDatas = co_await ReadCurrent({"v1/quest"}, [] { return API::APIQuest->GetDailyQuestUserData(); });
    co_return DailyQuestUserDatas;
}

Task<std::int64_t> QuestViewModel::GetDailyQuestUserTimeleft() {
    DailyQuestTimeleft = co_await API::APIQuest->GetDailyQuestUserTimeLeft();
    co_return DailyQuestTimeleft;
}

Task<> QuestViewModel::ClaimDailyQuest(std::string questId) const {
    return API::APIQuest->ClaimDailyQuest(std::move(questId));
}

Task<std::vector<QuestViewModel::Achievement>> QuestViewModel::GetAchievement() {
    achievements = co_await ReadCurrent({"v1/achievement"}, [] { return API::APIQuest->GetAchievement(); });
    DicAchievementData.clear();
    for (const Achievement& achievement : achievements)
        DicAchievementData.try_emplace(achievement->QuestID, achievement);
    co_return achievements;
}

Task<> QuestViewModel::ClaimAchievement(std::string questId) const {
    return API::APIQuest->PostClaimAchievement(std::move(questId));
}

} // namespace game
