/*
 * Registers the passive base, the projectiles and the ground marks with the engine's class table.
 */
#include "engine/assets/Classes.h"
#include "engine/view/Renderer.h"
#include "game/arena/abilities/framework/PassiveSpell.h"
#include "game/arena/abilities/framework/SpellIndicators.h"

namespace arena {

void AddSpellClasses(engine::Classes& classes) {
    classes.Add<BaseArenaPassiveSpell>();

    classes.Add<ArenaProjectile>();
    classes.Add<ArthurTrap>();
    classes.Add<BaseWeaponBullet>();
    classes.Add<JackSkill1Head>();

    // Only the six finished kinds are added; their shared bases, SpellIndicator and
    // TurningSpellIndicator, are not registered here.
    classes.Add<ArenaConeSpellIndicator>();
    classes.Add<ArenaBuckSkill3Indicator>();
    classes.Add<DirectionSpellIndicator>();
    classes.Add<ArenaRangeSpellIndicator>();
    classes.Add<RectAoeIndicator>();
    classes.Add<SelectPositionIndicator>();
}

} // namespace arena
