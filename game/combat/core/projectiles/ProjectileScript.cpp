#include "game/combat/core/projectiles/ProjectileScript.h"

#include "engine/core/Maths.h"
#include "game/combat/core/projectiles/SpellProjectile.h"
#include "game/combat/core/spells/Spell.h"
#include "game/combat/scripts/projectiles/StraightFlights.h"

#include <glm/geometric.hpp>
#include <stdexcept>

namespace game {

ProjectileScript::ProjectileScript(SpellProjectile& projectile) : Projectile(&projectile) {}

bool ProjectileScript::HasReached(const glm::vec3& point) const {
    constexpr float squaredReach = 0.2f;
    const glm::vec3 way = point - Projectile->Position();
    return glm::dot(way, way) <= squaredReach;
}

glm::vec3 ProjectileScript::StepTowards(const glm::vec3& goal, float deltaTime) {
    const glm::vec3 way = goal - Projectile->Position();
    const glm::vec3 direction = engine::Normalized(way);
    if (Projectile->Speed * deltaTime < glm::length(way)) {
        Projectile->MoveDirection(direction);
    } else if (Projectile->CanMove()) {
        Projectile->SetPosition(goal);
    }
    return direction;
}

void ProjectileScript::FaceYaw(float degrees) {
    if (Projectile->Data.FaceToFlyDirection) Projectile->SetRotation(glm::vec3(0, degrees, 0));
}

void ProjectileScript::ReportArrival(bool isInterrupted) {
    if (const auto spell = Projectile->OriginSpell)
        spell->OnSpellProjectileReachedDestination(isInterrupted, *Projectile);
}

void ProjectileScript::Arrive(bool isInterrupted) {
    ReportArrival(isInterrupted);
    if (Projectile) Projectile->SetDie();
}

std::shared_ptr<ProjectileScript> ProjectileCreator::CreateProjectileScript(std::string_view className,
                                                                            SpellProjectile& projectile) {
    auto script = Scripts::Create(className, projectile);
    if (!script) throw std::invalid_argument("Not implement projectile " + std::string(className));
    return script;
}

std::shared_ptr<ProjectileScript> ProjectileCreator::CreateDefaultScript(SpellProjectileFlyType flyType,
                                                                         SpellProjectile& projectile) {
    switch (flyType) {
    case SpellProjectileFlyType::OnDirection: return std::make_shared<OnDirectionFlyProjectile>(projectile);
    case SpellProjectileFlyType::ToDestination: return std::make_shared<ToDestinationProjectile>(projectile);
    case SpellProjectileFlyType::FollowTarget: return std::make_shared<FollowTargetProjectile>(projectile);
    default: return nullptr;
    }
}

} // namespace game
