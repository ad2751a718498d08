/*
 * Adds the guild boss and guild quest classes to the registry, then tells the menu routes how to
 * open the two windows.
 */
#include "engine/assets/Classes.h"
#include "game/guild/activities/GuildBossRankingRewardWindow.h"
#include "game/guild/activities/GuildBossWindow.h"
#include "game/guild/activities/GuildQuestWindow.h"
#include "game/meta/menu/hub/MenuRoutes.h"

namespace game {

void AddGuildActivityClasses(engine::Classes& classes) {
    classes.Add<GuildBossRankingItem>();
    classes.Add<GuildBossRankingRewardWindow>();
    classes.Add<GuildBossRankingScrollView>();
    classes.Add<GuildBossScrollView>();
    classes.Add<GuildBossViewItem>();
    classes.Add<GuildBossWindow>();
    classes.Add<GuildQuestWindow>();

    // The ranking window gets no route here, as GuildBossWindow shows it as a popup.
    menuRoutes->AddWindow(UINameType::GuildBossWindow, GuildBossWindow::Open);
    menuRoutes->AddWindow(UINameType::GuildQuestWindow, GuildQuestWindow::Open);
}

} // namespace game
