#include "engine/assets/Classes.h"
#include "game/modes/bosses/BossGameControllers.h"
#include "game/modes/campaign/ControllerParts.h"

namespace game {

void AddBossModeClasses(engine::Classes& classes) {
    classes.Add<GuildBossGameController>();
    classes.Add<WorldBossGameController>();
}

} // namespace game
