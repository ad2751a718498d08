#include "engine/assets/Classes.h"
#include "game/guild/trading/GuildUserProfile.h"

namespace game {

void AddGuildTradingClasses(engine::Classes& classes) {
    classes.Add<GuildUserProfile>();
}

} // namespace game
