#pragma once
#include "game/backend/models/QuestModels.h"
#include "game/session/ViewModel.h"

#include <cstdint>

namespace game {

/// The daily quests and achievements, each as last fetched. A claim changes nothing here: the screen that makes it
/// marks its own row.
class QuestViewModel : public ViewModel<> {
public:
    using Achievement = std::shared_ptr<AchievementDataModel>;

    std::map<std::string, DailyQuestDataModel> DicDailyQuestDatas; // of today, by `quest_id`
    std::vector<DailyQuestUserDataModel> DailyQuestUserDatas;      // the player's progress
    std::int64_t DailyQuestTimeleft = 0;                           // seconds until there are new quests
    std::vector<Achievement> achievements;
    std::map<std::string, Achievement> DicAchievementData; // the same by `QuestID`

    engine::Task<> GetDailyQuestData();
    engine::Task<std::vector<DailyQuestUserDataModel>> GetDailyQuestUserData();
    engine::Task<std::int64_t> GetDailyQuestUserTimeleft();
    engine::Task<> ClaimDailyQuest(std::string questId) const;

    engine::Task<std::vector<Achievement>> GetAchievement();
    engine::Task<> ClaimAchievement(std::string questId) const;
};

} // namespace game
