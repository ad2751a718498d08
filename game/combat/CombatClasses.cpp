#include "game/combat/CombatClasses.h"

namespace game {

// Each list is defined in the folder whose classes it names.
void AddCombatCoreClasses(engine::Classes& classes);
void AddScriptClasses(engine::Classes& classes);
void AddSkillClasses(engine::Classes& classes);
void AddUnitClasses(engine::Classes& classes);

void AddCombatClasses(engine::Classes& classes) {
    AddCombatCoreClasses(classes);
    AddScriptClasses(classes);
    AddSkillClasses(classes);
    AddUnitClasses(classes);
}

} // namespace game
