#include "engine/assets/Classes.h"
#include "game/modes/campaign/ControllerParts.h"
#include "game/modes/survival/SurvivalGameController.h"

namespace game {

void AddSurvivalModeClasses(engine::Classes& classes) {
    classes.Add<SurvivalGameController>();
    classes.Add<SurvivalSpawnSystem>();
}

} // namespace game
