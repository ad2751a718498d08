#include "engine/assets/Classes.h"
#include "game/guild/browser/GuildBrowser.h"

namespace game {

void AddGuildBrowserClasses(engine::Classes& classes) {
    classes.Add<GuildBrowser>();
}

} // namespace game
