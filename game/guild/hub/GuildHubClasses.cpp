#include "engine/assets/Classes.h"
#include "game/guild/hub/GuildWindow.h"
#include "game/meta/menu/hub/MenuRoutes.h"

namespace game {

void AddGuildHubClasses(engine::Classes& classes) {
    classes.Add<GuildTabPanel>();
    classes.Add<GuildWindow>();
    menuRoutes->AddWindow(UINameType::GuildWindow, GuildWindow::Open);
}

} // namespace game
