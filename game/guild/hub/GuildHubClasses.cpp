#include "engine/assets/Classes.h"
#include "game/guild/hub/AvatarSelectHolder.h"
#include "game/guild/hub/GuildWindow.h"
#include "game/guild/hub/PullToLoadGizmo.h"
#include "game/meta/menu/hub/MenuRoutes.h"

namespace game {

void AddGuildHubClasses(engine::Classes& classes) {
    classes.Add<AvatarBrowserScrollView>();
    classes.Add<AvatarItem>();
    classes.Add<AvatarSelectHolder>();
    classes.Add<GuildTabPanel>();
    classes.Add<GuildWindow>();
    classes.Add<PullToLoadGizmo>();
    classes.Add<ScriptableGuildAvatarConfig>();
    classes.Add<TextPullToRefreshGraphic>();
    menuRoutes->AddWindow(UINameType::GuildWindow, GuildWindow::Open);
}

} // namespace game
