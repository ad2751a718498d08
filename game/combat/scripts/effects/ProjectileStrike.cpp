#include "game/combat/scripts/effects/ProjectileStrike.h"

#include "game/combat/core/projectiles/SpellProjectile.h"
#include "game/combat/core/spells/Spell.h"
#include "game/combat/core/units/AttackableUnit.h"

namespace game {

AttackableUnit* NewlyStruckUnit(const Spell* spell, bool mustBeWeapon, const CollisionDetector& detector,
                                const SpellProjectile& projectile) {
    if (!spell || !spell->Owner || !projectile.IsAlive() || !projectile.CastInfo) return nullptr;
    if (mustBeWeapon && !(spell->Equipment && spell->UseNormalAttackDamageLogic)) return nullptr;
    auto* unit = dynamic_cast<AttackableUnit*>(detector.GetGameObject());
    return unit && !projectile.HasCollidedWith(*unit) && spell->ValidateTarget(unit) ? unit : nullptr;
}

} // namespace game
