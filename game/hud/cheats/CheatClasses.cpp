#include "engine/assets/Classes.h"
#include "game/hud/cheats/APICheatUI.h"
#include "game/hud/cheats/ActionPhaseCheatUI.h"

namespace game {

void AddCheatClasses(engine::Classes& classes) {
    classes.Add<APICheatUI>();
    classes.Add<ActionPhaseCheatUI>();
    classes.Add<CameraCheatPanel>();
    classes.Add<CheatItem>();
    classes.Add<CheatToggle>();
    classes.Add<CreepCheatPanel>();
    classes.Add<HeroCheatPanel>();
    classes.Add<LevelCheatPanel>();
    classes.Add<ModConfigPanel>();
}

} // namespace game
