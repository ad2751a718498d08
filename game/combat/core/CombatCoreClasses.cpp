#include "engine/assets/Classes.h"

namespace game {

void AddCombatCoreClasses(engine::Classes& classes) {
    // One line for each class of this folder that data names.
}

} // namespace game
