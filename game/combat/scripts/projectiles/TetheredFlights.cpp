/*
 * Keeps projectiles tied to another object: on a carrier, on a ring around the target, at an
 * offset from it, or on an orbit. Their place is worked out anew from where that object is now, so
 * they move along with it; ElementalBallProjectile glides after it with a delay. Without the
 * object to follow, Fly leaves the projectile where it is.
 */
#include "game/combat/scripts/projectiles/TetheredFlights.h"

#include "engine/physics/Layers.h"
#include "game/combat/core/projectiles/SpellProjectile.h"
#include "game/combat/core/units/AttackableUnit.h"
#include "game/combat/scripts/passives/BlockShield.h"
#include "game/content/helpers/ArrayDataHelper.h"
#include "game/core/MathHelper.h"

#include <algorithm>
#include <cmath>
#include <glm/geometric.hpp>

namespace game {
namespace {

// The spoke is the way from the centre to the projectile at 0 degrees. LookAt starts from the new
// position, so it comes second.
void PlaceOnCircle(SpellProjectile& projectile, const glm::vec3& center, const glm::vec3& spoke, float degrees) {
    projectile.SetPosition(center + MathHelper::RotateVector(spoke, degrees));
    projectile.GetTransform().LookAt(center);
}

} // namespace

void AttachTargetProjectile::SetAttachTarget(AttackableUnit* target) {
    if (target) carrier = target;
}

void AttachTargetProjectile::Fly(SpellProjectile& projectile, float deltaTime) {
    if (!projectile.IsAlive()) return;
    const auto& target = projectile.Target;
    // Target decides how long the projectile lasts, and carrier where it is. A target that was
    // never set ends nothing.
    if (target.IsGone() || (target && target->IsDead())) return ReportArrival(true);
    if (target && carrier) projectile.TeleportTo(carrier->Position());
}

// The ring is null if the projectile comes from another kind of spell; then SetIndex computes no
// spoke and Fly doesn't move it.
BlockShieldProjectile::BlockShieldProjectile(SpellProjectile& projectile)
    : ProjectileScript(projectile), ring(dynamic_cast<BlockShield*>(projectile.OriginSpell.get())) {
    projectile.SetObjectLayer(engine::Layers::Find("Shield"));
}

void BlockShieldProjectile::SetIndex(std::uint8_t index) {
    Index = index;
    if (!ring) return;
    // At 90 degrees per shield, index 2 stands at 180. Fly adds the ring's common rotation, which
    // keeps the gaps between the shields equal.
    spoke =
        engine::Rotation::DirectionOf(ring->AnglePerShield() * static_cast<float>(index)) * ring->SpellData.CastRange;
}

void BlockShieldProjectile::Fly(SpellProjectile& projectile, float deltaTime) {
    if (ring && projectile.Target)
        PlaceOnCircle(projectile, projectile.Target->Position(), spoke, ring->CurrentRotateAngle);
}

ElementalBallProjectile::ElementalBallProjectile(SpellProjectile& projectile)
    : ProjectileScript(projectile), PositionOffset(ArrayDataHelper::GetVector3(projectile.Data.PositionOffset)) {}

void ElementalBallProjectile::Fly(SpellProjectile& projectile, float deltaTime) {
    constexpr float blinkDistance = 5; // metres
    constexpr float followRate = 5;    // of the distance left, each second
    if (!projectile.Target) return;

    const glm::vec3 goal = projectile.Target->Position() + PositionOffset;
    if (glm::distance(projectile.Position(), goal) >= blinkDistance) return projectile.TeleportTo(goal);
    // A frame of 0.02 s closes a tenth of the gap; the cap at 1 keeps frames above 0.2 s from
    // overshooting.
    projectile.SetPosition(glm::mix(projectile.Position(), goal, std::min(1.0f, followRate * deltaTime)));
}

void OrbitProjectile::SetOrbitTarget(engine::SceneObject* target) {
    OrbitTarget = target;
}

void OrbitProjectile::Fly(SpellProjectile& projectile, float deltaTime) {
    if (!projectile.IsAlive() || !OrbitTarget) return;
    // Speed counts degrees a second here. The remainder keeps the angle small: 350 and a step of
    // 20 give 10.
    currentOrbitAngle = std::fmod(currentOrbitAngle + projectile.Speed * deltaTime, 360.0f);
    PlaceOnCircle(projectile, OrbitTarget->GetTransform().Position(), {0, 0, OrbitRadius}, currentOrbitAngle);
}

} // namespace game
