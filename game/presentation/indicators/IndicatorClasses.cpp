#include "engine/assets/Classes.h"
#include "game/presentation/indicators/ScriptableSpellIndicatorControllerConfig.h"
#include "game/presentation/indicators/TargetSelector.h"

namespace game {

void AddIndicatorClasses(engine::Classes& classes) {
    // One line for each class of this folder that data names.
    classes.Add<ScriptableSpellIndicatorControllerConfig>();
    classes.Add<TargetSelector>();
}

} // namespace game
