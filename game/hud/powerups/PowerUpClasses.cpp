#include "engine/assets/Classes.h"
#include "game/hud/powerups/BuffInfoWindow.h"
#include "game/hud/powerups/BuffSelectingWindow.h"

namespace game {

void AddPowerUpClasses(engine::Classes& classes) {
    classes.Add<BuffInfoWindow>();
    classes.Add<BuffSelectingWindow>();
    classes.Add<BuffSelector>();
    classes.Add<BuffSelectorAnimIn>();
    classes.Add<BuffSlotAnimator>();
}

} // namespace game
