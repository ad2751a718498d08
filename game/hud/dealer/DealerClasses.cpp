#include "engine/assets/Classes.h"
#include "game/hud/dealer/ForestDealerSpinWheelWindow.h"

namespace game {

void AddDealerClasses(engine::Classes& classes) {
    classes.Add<ForestDealerSpinWheelWindow>();
}

} // namespace game
