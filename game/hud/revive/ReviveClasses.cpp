#include "engine/assets/Classes.h"
#include "game/hud/revive/GameReviveWindow.h"

namespace game {

void AddReviveClasses(engine::Classes& classes) {
    classes.Add<GameReviveWindow>();
}

} // namespace game
