#include "engine/assets/Classes.h"
#include "game/combat/core/stats/CharacterHandlers.h"

namespace game {

void AddSpellClasses(engine::Classes& classes);

void AddCombatCoreClasses(engine::Classes& classes) {
    // One line for each class of this folder that data names.
    AddSpellClasses(classes);
    classes.Add<CharacterBuffHandlerComponent>();
    classes.Add<CharacterStatHandlerComponent>();
    classes.Add<CharacterStatusHandlerComponent>();
    classes.Add<ClassicCharacterBuffHandler>();
    classes.Add<ClassicCharacterStatHandler>();
    classes.Add<ClassicCharacterStatusHandler>();
}

} // namespace game
