#include "engine/assets/Classes.h"
#include "game/guild/hub/AvatarSelectHolder.h"
#include "game/guild/hub/GuildFormWindows.h"
#include "game/guild/hub/GuildInfoWindows.h"
#include "game/guild/hub/GuildWindow.h"
#include "game/guild/hub/PullToLoadGizmo.h"
#include "game/meta/menu/hub/MenuRoutes.h"

namespace game {

void AddGuildHubClasses(engine::Classes& classes) {
    classes.Add<AvatarBrowserScrollView>();
    classes.Add<AvatarItem>();
    classes.Add<AvatarSelectHolder>();
    classes.Add<CreateGuildWindow>();
    classes.Add<EarningInput>();
    classes.Add<GuildForm>();
    classes.Add<GuildInfoWindow>();
    classes.Add<GuildInformationWindow>();
    classes.Add<GuildSettingWindow>();
    classes.Add<GuildTabPanel>();
    classes.Add<GuildWindow>();
    classes.Add<PullToLoadGizmo>();
    classes.Add<ScriptableGuildAvatarConfig>();
    classes.Add<SeatPriceInput>();
    classes.Add<TextPullToRefreshGraphic>();
    menuRoutes->AddWindow(UINameType::GuildWindow, GuildWindow::Open);
}

} // namespace game
