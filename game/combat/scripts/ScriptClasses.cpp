#include "engine/assets/Classes.h"
#include "game/combat/scripts/effects/ABuffEffect.h"

namespace game {

void AddPassiveSpells();
void AddProjectileScripts();
void AddWeaponSpells();

void AddScriptClasses(engine::Classes& classes) {
    // One line for each class of this folder that data names.
    AddPassiveSpells();
    AddProjectileScripts();
    AddWeaponSpells();
    AddBuffEffectClasses();
}

} // namespace game
