/*
 * Moves projectiles along two kinds of arc. The lobbed ones follow a parabola by a progress from 0
 * to 1, so their flight time doesn't depend on the distance. MonsterCactus4Bullet flies in two
 * straight legs: to a turning point fixed at launch, then down to a landing point chosen there,
 * with an indicator timed to the fall. Fly makes one step per call, and an arrival is noticed at
 * the start of a later call.
 */
#include "game/combat/scripts/projectiles/ArcFlights.h"

#include "game/combat/core/projectiles/SpellProjectile.h"
#include "game/combat/core/records/CastInfo.h"
#include "game/combat/core/spells/Spell.h"
#include "game/combat/core/units/AttackableUnit.h"
#include "game/core/MathParabola.h"
#include "game/core/events/SpellEventData.h"
#include "game/presentation/indicators/SpellIndicatorManager.h"
#include "game/presentation/indicators/SpellIndicatorVisualizer.h"

#include <algorithm>
#include <glm/geometric.hpp>

namespace game {
namespace {

constexpr float lobHeight = 2; // metres, added to the height of the launch
constexpr float fastestArcsPerSecond = 2;
constexpr float riseDistance = 20; // metres from the launch to the turning point

} // namespace

ThrowedBombProjectile::ThrowedBombProjectile(SpellProjectile& projectile)
    : ProjectileScript(projectile), arcHeight(projectile.StartPosition.y + lobHeight) {}

void ThrowedBombProjectile::Fly(SpellProjectile& projectile, float deltaTime) {
    if (!projectile.IsAlive()) return;
    if (HasReached(projectile.TargetPosition)) return Arrive(false);
    // The clamp keeps a long frame from running past the end of the arc.
    progress = std::min(1.0f, progress + ArcsPerSecond() * deltaTime);
    projectile.TeleportTo(
        MathParabola::Parabola(projectile.StartPosition, projectile.TargetPosition, arcHeight, progress));
}

float OrangeBounceProjectile::ArcsPerSecond() const {
    // Speed counts arcs a second here, not metres: 1.5 lands after two thirds of a second, and 10
    // is held to 2 and lands after half a second.
    return std::min(Projectile->Speed, fastestArcsPerSecond);
}

MonsterCactus4Bullet::MonsterCactus4Bullet(SpellProjectile& projectile)
    : ProjectileScript(projectile), turningPoint(projectile.StartPosition + projectile.StartDirection * riseDistance) {}

void MonsterCactus4Bullet::Fly(SpellProjectile& projectile, float deltaTime) {
    if (!projectile.IsAlive()) return;
    if (!isFalling) {
        if (!HasReached(turningPoint)) return Rise(projectile, deltaTime);
        // The default ChooseLanding reads the target without a check, so this has to come first.
        // The subclass needs a target here as well.
        if (!projectile.Target) return Arrive(true);
        landing = ChooseLanding() * glm::vec3(1, 0, 1);
        ShowIndicator(projectile);
        isFalling = true;
    }
    if (HasReached(landing)) Arrive(false);
    if (Projectile) StepTowards(landing, deltaTime);
}

void MonsterCactus4Bullet::Rise(SpellProjectile& projectile, float deltaTime) {
    StepTowards(turningPoint, deltaTime);
    if (projectile.Data.FaceToFlyDirection) projectile.GetTransform().LookAt(landing);
}

glm::vec3 MonsterCactus4Bullet::ChooseLanding() const {
    return Projectile->Target->Position();
}

glm::vec3 BananaSkill3Bullet::ChooseLanding() const {
    return Projectile->TargetPosition;
}

void MonsterCactus4Bullet::ShowIndicator(const SpellProjectile& projectile) {
    const auto& spell = projectile.OriginSpell;
    if (!spell || !spell->Owner || spell->Owner->IsDead() || spell->SpellData.RangeIndicatorConfig.empty()) return;
    const auto& manager = SpellIndicatorManager::Instance();
    if (!manager) return;

    // A copy, since the duration belongs to this fall alone: 20 m at a speed of 10 give 2 seconds.
    // The cast is copied below because its target position changes too.
    auto telegraph = std::make_shared<SpellRangeIndicator>(spell->SpellData.RangeIndicatorConfig.front());
    telegraph->Duration = glm::distance(projectile.Position(), landing) / projectile.Speed;
    auto cast = std::make_shared<CastInfo>(*projectile.CastInfo);
    cast->TargetPosition = landing;
    indicator = manager->ShowSpellIndicator(
        {.rangeIndicatorConfig = telegraph, .castInfo = cast, .spellData = &spell->SpellData, .spell = spell});
}

void MonsterCactus4Bullet::OnProjectileSetDie() {
    // Ends the telegraph if the projectile dies before landing. Clearing the reference keeps a
    // second call from returning it to the pool again.
    if (indicator) indicator->PoolRemove();
    indicator = nullptr;
}

} // namespace game
