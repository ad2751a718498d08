#include "engine/assets/Classes.h"
#include "game/guild/history/GuildHistoryPanel.h"
#include "game/guild/history/GuildRentingWindows.h"
#include "game/guild/history/GuildUserHistoryTab.h"

namespace game {

void AddGuildHistoryClasses(engine::Classes& classes) {
    classes.Add<GuildActivityItem>();
    classes.Add<GuildHistoryPanel>();
    classes.Add<GuildHistoryScrollView>();
    classes.Add<GuildUserHistoryScrollView>();
    classes.Add<GuildUserHistoryTab>();
    classes.Add<GuildUserHistoryViewItem>();
    classes.Add<GuildLeaseNftPopup>();
    classes.Add<GuildRentLeaseNftHeroPopup>();
    classes.Add<GuildRentNftScrollView>();
    classes.Add<GuildRentNftViewItem>();
    classes.Add<GuildRentNftWindow>();
    classes.Add<SelectHeroToLeaseComponent>();
    classes.Add<UserNftTab>();
}

} // namespace game
