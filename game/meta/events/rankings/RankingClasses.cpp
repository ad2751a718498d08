/*
 * Registers both boards and their window, the classes this folder adds to the registry.
 */
#include "engine/assets/Classes.h"
#include "game/meta/events/rankings/PersonalLeaderboardWindow.h"

namespace game {

void AddRankingClasses(engine::Classes& classes) {
    classes.Add<CampaignLeaderboard>();
    classes.Add<HeroLeaderboard>();
    classes.Add<PersonalLeaderboardWindow>();
}

} // namespace game
