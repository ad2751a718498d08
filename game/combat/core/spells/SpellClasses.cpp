/*
 * Adds the two projectile movement controllers, the caster and the projectile to the class
 * collection that the caller passes in; it keeps nothing of its own, so its whole effect is on
 * that collection.
 */
#include "engine/assets/Classes.h"
#include "game/combat/core/projectiles/ProjectileMovementControllers.h"
#include "game/combat/core/projectiles/SpellProjectile.h"
#include "game/combat/core/spells/SpellCaster.h"
#include "game/combat/core/units/AnimationControllers.h"
#include "game/combat/core/units/ColliderControllers.h"
#include "game/presentation/effects/AVisualEffectFeedBack.h"
#include "game/presentation/effects/BaseVfxAttachingController.h"

namespace game {

void AddSpellClasses(engine::Classes& classes) {
    classes.Add<ProjectileMovementController>();
    classes.Add<ProjectileRigidBodyMovementController>();
    classes.Add<SpellCaster>();
    classes.Add<SpellProjectile>();
}

} // namespace game
