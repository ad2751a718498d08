#pragma once
#include "game/backend/clients/GameServerClient.h"

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

namespace game {

// QuestModels.h
struct AchievementDataModel;
struct DailyQuestDataModel;
struct DailyQuestUserDataModel;

/// The client of daily quests and achievements.
class APIQuest : public GameServerClient {
public:
    engine::Task<std::vector<DailyQuestDataModel>> GetDailyQuestData() const;
    engine::Task<std::vector<DailyQuestUserDataModel>> GetDailyQuestUserData() const;
    engine::Task<std::int64_t> GetDailyQuestUserTimeLeft() const; // seconds until there are new quests
    engine::Task<> ClaimDailyQuest(std::string quest_id) const;

    engine::Task<std::vector<std::shared_ptr<AchievementDataModel>>>
    GetAchievement(engine::CancelToken cancel = {}) const;
    engine::Task<> PostClaimAchievement(std::string questId, engine::CancelToken cancel = {}) const;
};

} // namespace game
