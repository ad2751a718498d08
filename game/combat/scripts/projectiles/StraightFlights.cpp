/*
 * Steers projectiles that fly straight, home in on a target, or return to the caster. The
 * constructors work out start values at launch, and each call of Fly then moves and turns the
 * projectile by one step. Arrive and a strike can end the projectile in the middle of a call, so
 * Fly looks at Projectile again before it goes on. ThrowBackProjectile reports no arrival: its
 * spell switches the direction and decides the end.
 */
#include "game/combat/scripts/projectiles/StraightFlights.h"

#include "game/combat/core/projectiles/SpellProjectile.h"
#include "game/combat/core/spells/Spell.h"
#include "game/combat/core/units/AttackableUnit.h"
#include "game/combat/core/units/CollisionDetector.h"
#include "game/core/GameHelper.h"

namespace game {

OnDirectionFlyProjectile::OnDirectionFlyProjectile(SpellProjectile& projectile)
    : ProjectileScript(projectile), directionAngle(GameHelper::Angle(projectile.StartDirection)) {
    if (projectile.LivesForever()) return;
    positionWhenEnd =
        projectile.StartPosition + projectile.StartDirection * projectile.Data.Speed * projectile.LifeTime();
}

void OnDirectionFlyProjectile::Fly(SpellProjectile& projectile, float deltaTime) {
    // What was calculated at the launch no longer holds after a bounce.
    const bool hasBounced = projectile.BounceTime > 0;
    if (projectile.IsAlive()) {
        projectile.MoveDirection(projectile.StartDirection);
        FaceYaw(hasBounced ? GameHelper::Angle(projectile.StartDirection) : directionAngle);
    } else if (!projectile.LivesForever() && !hasBounced) {
        // Puts the projectile on the end worked out at launch, so this place doesn't depend on the
        // frame lengths: speed 10 for 2 seconds ends 20 m away.
        projectile.TeleportTo(positionWhenEnd);
    }
}

void ToDestinationProjectile::Fly(SpellProjectile& projectile, float deltaTime) {
    if (!projectile.IsAlive()) return;
    if (HasReached(projectile.TargetPosition)) Arrive(false);
    if (Projectile) StepTowards(projectile.TargetPosition, deltaTime);
}

FollowTargetProjectile::FollowTargetProjectile(SpellProjectile& projectile)
    : ProjectileScript(projectile), lastTargetPosition(projectile.TargetPosition) {}

void FollowTargetProjectile::Fly(SpellProjectile& projectile, float deltaTime) {
    const auto& target = projectile.Target;
    // Without a target from the start the projectile stays where it is, while one whose target is
    // gone still flies on to the last known position.
    if (!projectile.IsAlive() || (!target && !target.IsGone())) return;

    const bool isTargetAlive = target && !target->IsDead();
    if (isTargetAlive) lastTargetPosition = target->Position();
    if (HasReached(lastTargetPosition)) {
        // The strike comes before the arrival, while the projectile is still there to hit with.
        if (isTargetAlive) StrikeTarget(projectile);
        if (Projectile && projectile.IsAlive()) Arrive(!isTargetAlive);
    }
    if (Projectile) FaceYaw(GameHelper::Angle(StepTowards(lastTargetPosition, deltaTime)));
}

void FollowTargetProjectile::StrikeTarget(SpellProjectile& projectile) {
    const auto spell = projectile.OriginSpell;
    AttackableUnit& target = *projectile.Target;
    // HasCollidedWith keeps a contact that physics has already reported from counting twice.
    if (!spell || projectile.Data.ColliderType == ProjectileColliderType::None || projectile.HasCollidedWith(target))
        return;
    if (auto* detector = target.GetInChildren<CollisionDetector>()) {
        spell->OnSpellProjectileTriggerHit(*detector, projectile);
    }
}

ThrowBackProjectile::ThrowBackProjectile(SpellProjectile& projectile)
    : ProjectileScript(projectile), directionAngle(GameHelper::Angle(projectile.StartDirection)) {
    if (projectile.OriginSpell && projectile.OriginSpell->Owner) thrower = &projectile.OriginSpell->Owner->GetObject();
}

void ThrowBackProjectile::Fly(SpellProjectile& projectile, float deltaTime) {
    if (!projectile.IsAlive()) return;
    if (ThrowState == State::Throw) {
        projectile.MoveDirection(projectile.StartDirection);
    } else if (thrower) {
        // The whole way is the direction, so it comes back fast and slows down near the hand.
        const glm::vec3 way = thrower->GetTransform().Position() - projectile.Position();
        directionAngle = GameHelper::Angle(way);
        // The divisor stays 1 until Speed * deltaTime passes 1: at speed 30, a frame of 0.02 s
        // gives 0.6 and leaves the way whole, while one of 0.1 s gives 3 and cuts it to a third.
        projectile.MoveDirection(way / std::max(1.0f, projectile.Speed * deltaTime));
    }
    FaceYaw(directionAngle);
}

} // namespace game
