#pragma once
#include "engine/physics/PhysicsBody.h"
#include "game/combat/core/units/GameObjectMovementController.h"

namespace game {

class SpellProjectile;

// A step of either controller is one frame long, and may pass the point that it heads for.

/// Moves and turns a projectile's object. A longer direction is a longer step.
class ProjectileMovementController : public GameObjectMovementController {
public:
    REFLECT_DERIVED(ProjectileMovementController, GameObjectMovementController)

    using GameObjectMovementController::MoveDirection;
    using GameObjectMovementController::MoveToPosition;
    void MoveDirection(const glm::vec3& direction, float speed) override;
    void MoveToPosition(const glm::vec3& position, float speed) override;
    void RotateToAngle(const glm::vec3& angles) override;
    void RotateToAngle(const glm::vec3& angles, float speed) override;

private:
    SpellProjectile* Projectile() const;
};

/// Moves a projectile's physics body, as fast whatever the length of the direction. It never turns.
class ProjectileRigidBodyMovementController : public GameObjectMovementController {
public:
    REFLECT_DERIVED(ProjectileRigidBodyMovementController, GameObjectMovementController, rigidbody)

    using GameObjectMovementController::MoveDirection;
    using GameObjectMovementController::MoveToPosition;
    void MoveDirection(const glm::vec3& direction, float speed) override;
    void MoveToPosition(const glm::vec3& position, float speed) override;
    void SetPosition(const glm::vec3& position) override;

private:
    engine::Ref<engine::PhysicsBody> rigidbody;
};

} // namespace game
