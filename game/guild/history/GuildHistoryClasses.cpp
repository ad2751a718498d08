#include "engine/assets/Classes.h"
#include "game/guild/history/GuildHistoryPanel.h"

namespace game {

void AddGuildHistoryClasses(engine::Classes& classes) {
    classes.Add<GuildHistoryPanel>();
}

} // namespace game
