#include "engine/assets/Classes.h"
#include "game/hud/pause/GamePauseWindow.h"

namespace game {

void AddPauseClasses(engine::Classes& classes) {
    classes.Add<GamePauseWindow>();
    classes.Add<SkillAcquiredRow>();
    classes.Add<SkillAvailableItem>();
}

} // namespace game
