/*
 * Registers the concrete world boss and personal leaderboard classes with the engine and routes
 * the world boss window's name to its opener. The shared bases, such as WorldBossRankingRow and
 * PersonalLeaderBoardItem, are left out.
 */
#include "engine/assets/Classes.h"
#include "game/meta/menu/hub/MenuRoutes.h"
#include "game/meta/menu/worldboss/PersonalLeaderboardPanel.h"
#include "game/meta/menu/worldboss/WorldBossLeaderboardPopup.h"
#include "game/meta/menu/worldboss/WorldBossWindow.h"

namespace game {

void AddWorldBossClasses(engine::Classes& classes) {
    classes.Add<WorldBossScrollView>();
    classes.Add<WorldBossViewItem>();
    classes.Add<WorldBossWindow>();

    classes.Add<WorldBossGuildLeaderboardPart>();
    classes.Add<WorldBossLeaderboardBrowserItem>();
    classes.Add<WorldBossLeaderboardPopup>();
    classes.Add<WorldBossPersonalLeaderboardBrowserItem>();
    classes.Add<WorldBossPersonalLeaderboardPart>();

    classes.Add<PersonalLeaderBoardAchievementItem>();
    classes.Add<PersonalLeaderBoardCampaignItem>();
    classes.Add<PersonalLeaderboardHeroItem>();
    classes.Add<PersonalLeaderboardPanel>();

    // Open is passed uncalled and runs when the route is used. menuRoutes is dereferenced here, so
    // it must be set beforehand.
    menuRoutes->AddWindow(UINameType::WorldBossWindow, WorldBossWindow::Open);
}

} // namespace game
