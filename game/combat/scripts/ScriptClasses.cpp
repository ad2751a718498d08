#include "engine/assets/Classes.h"

namespace game {

void AddProjectileScripts();

void AddScriptClasses(engine::Classes& classes) {
    // One line for each class of this folder that data names.
    AddProjectileScripts();
}

} // namespace game
