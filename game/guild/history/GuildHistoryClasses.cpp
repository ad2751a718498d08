#include "engine/assets/Classes.h"
#include "game/guild/history/GuildHistoryPanel.h"
#include "game/guild/history/GuildUserHistoryTab.h"

namespace game {

void AddGuildHistoryClasses(engine::Classes& classes) {
    classes.Add<GuildActivityItem>();
    classes.Add<GuildHistoryPanel>();
    classes.Add<GuildHistoryScrollView>();
    classes.Add<GuildUserHistoryScrollView>();
    classes.Add<GuildUserHistoryTab>();
    classes.Add<GuildUserHistoryViewItem>();
}

} // namespace game
