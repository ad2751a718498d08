#pragma once
#include "game/session/ViewModel.h"

namespace game {

struct CampaignLeaderboardData;
struct HeroLeaderboardData;

/// The rankings of single players, as last fetched.
class PersonalLeaderboardViewModel : public ViewModel<> {
public:
    std::shared_ptr<CampaignLeaderboardData> CampaignLeaderboard;
    std::shared_ptr<HeroLeaderboardData> HeroLeaderboard;

    engine::Task<std::shared_ptr<CampaignLeaderboardData>> FetchPersonalCampaignLeaderboard();
    engine::Task<std::shared_ptr<HeroLeaderboardData>> FetchPersonalHeroLeaderboard();
    /// What the player says there. It comes back with the next fetch.
    engine::Task<> UpdatePersonalIntroduction(std::string content) const;
};

} // namespace game
