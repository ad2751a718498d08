#include "engine/assets/Classes.h"
#include "game/combat/core/AttackableUnitVariable.h"
#include "game/combat/core/GameSpawnManager.h"
#include "game/combat/core/NormalGameControllerStates.h"
#include "game/combat/core/stats/CharacterHandlers.h"
#include "game/combat/core/units/AttackableUnit.h"

namespace game {

void AddSpellClasses(engine::Classes& classes);

void AddCombatCoreClasses(engine::Classes& classes) {
    // One line for each class of this folder that data names.
    AddSpellClasses(classes);
    classes.Add<AttackableUnitVariable>();
    classes.Add<CharacterBuffHandlerComponent>();
    classes.Add<CharacterStatHandlerComponent>();
    classes.Add<CharacterStatusHandlerComponent>();
    classes.Add<ClassicCharacterBuffHandler>();
    classes.Add<ClassicCharacterStatHandler>();
    classes.Add<ClassicCharacterStatusHandler>();
    classes.Add<GameSpawnManager>();
    classes.Add<NormalGameControllerStates>();
    classes.Add<ScriptableSpawnManagerUnitConfig>();
}

} // namespace game
