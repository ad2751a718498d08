#include "game/session/PersonalLeaderboardViewModel.h"

#include "game/backend/clients/APIGame.h"
#include "game/backend/models/LeaderboardModels.h"

namespace game {

using engine::Task;

Task<std::shared_ptr<CampaignLeaderboardData>> PersonalLeaderboardViewModel::FetchPersonalCampaignLeaderboard() {
    CampaignLeaderboard = co_await API::APIGame->GetPersonalCampaignLeaderboardData();
    co_return CampaignLeaderboard;
}

Task<std::shared_ptr<HeroLeaderboardData>> PersonalLeaderboardViewModel::FetchPersonalHeroLeaderboard() {
    HeroLeaderboard = co_await API::APIGame->GetPersonalHeroLeaderboard();
    co_return HeroLeaderboard;
}

Task<> PersonalLeaderboardViewModel::UpdatePersonalIntroduction(std::string content) const {
    return API::APIGame->PostUpdateIntroduction(std::move(content));
}

} // namespace game
