#include "game/combat/core/projectiles/ProjectileMovementControllers.h"

#include "engine/core/Maths.h"
#include "engine/core/Rotation.h"
#include "engine/core/Time.h"
#include "game/combat/core/projectiles/SpellProjectile.h"

namespace game {

void ProjectileMovementController::MoveDirection(const glm::vec3& direction, float speed) {
    GetTransform().SetPosition(GetTransform().Position() + direction * (speed * engine::Time::Delta()));
}

void ProjectileMovementController::MoveToPosition(const glm::vec3& position, float speed) {
    MoveDirection(engine::Normalized(position - GetTransform().Position()), speed);
}

void ProjectileMovementController::RotateToAngle(const glm::vec3& angles) {
    if (SpellProjectile* projectile = Projectile()) projectile->SetRotation(engine::Rotation::FromEuler(angles));
}

void ProjectileMovementController::RotateToAngle(const glm::vec3& angles, float speed) {
    SpellProjectile* projectile = Projectile();
    if (!projectile) return;
    const glm::quat goal = engine::Rotation::FromEuler(angles);
    projectile->SetRotation(engine::Rotation::Lerp(projectile->Rotation(), goal, speed * engine::Time::Delta()));
}

SpellProjectile* ProjectileMovementController::Projectile() const {
    return BaseGameObject ? engine::ComponentCast<SpellProjectile>(*BaseGameObject) : nullptr;
}

void ProjectileRigidBodyMovementController::MoveDirection(const glm::vec3& direction, float speed) {
    SetPosition(rigidbody->GetTransform().Position() + engine::Normalized(direction) * (speed * engine::Time::Delta()));
}

void ProjectileRigidBodyMovementController::MoveToPosition(const glm::vec3& position, float speed) {
    MoveDirection(position - rigidbody->GetTransform().Position(), speed);
}

void ProjectileRigidBodyMovementController::SetPosition(const glm::vec3& position) {
    rigidbody->GetTransform().SetPosition(position);
}

} // namespace game
