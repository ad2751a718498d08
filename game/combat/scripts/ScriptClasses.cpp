#include "engine/assets/Classes.h"
#include "game/combat/scripts/effects/ABuffEffect.h"

namespace game {

void AddProjectileScripts();

void AddScriptClasses(engine::Classes& classes) {
    // One line for each class of this folder that data names.
    AddProjectileScripts();
    AddBuffEffectClasses();
}

} // namespace game
