#include "engine/assets/Classes.h"
#include "game/arena/world/hud/HudWidgets.h"
#include "game/arena/world/hud/KillLog.h"

namespace arena {

void AddMatchHudClasses(engine::Classes& classes) {
    classes.Add<KillLogHeroAvatar>();
    classes.Add<KillLogItem>();
    classes.Add<KillLogPanel>();
    classes.Add<PingDisplayController>();
    classes.Add<PowerUpCollectorUIHandler>();
    classes.Add<TakeDamageScreenVfx>();
}

} // namespace arena
