#pragma once
#include "game/combat/core/projectiles/ProjectileScript.h"

namespace engine {
class SceneObject;
}

namespace game {

/// Flies along its start direction. The script of the fly type `OnDirection`.
class OnDirectionFlyProjectile : public ProjectileScript {
public:
    explicit OnDirectionFlyProjectile(SpellProjectile& projectile);

private:
    void Fly(SpellProjectile& projectile, float deltaTime) override;

    glm::vec3 positionWhenEnd{0};
    float directionAngle = 0;
};

/// Flies to its target position, without turning. The script of the fly type `ToDestination`.
class ToDestinationProjectile : public ProjectileScript {
public:
    using ProjectileScript::ProjectileScript;

private:
    void Fly(SpellProjectile& projectile, float deltaTime) override;
};

/// Homes in on its target, or on the place where that died. The script of the fly type `FollowTarget`.
class FollowTargetProjectile : public ProjectileScript {
public:
    explicit FollowTargetProjectile(SpellProjectile& projectile);

private:
    void Fly(SpellProjectile& projectile, float deltaTime) override;
    /// Physics reports a contact with its next step, which may come after the end of a short flight.
    void StrikeTarget(SpellProjectile& projectile);

    glm::vec3 lastTargetPosition;
};

/// Flies out until its spell calls it back to the caster. The spell also ends it.
class ThrowBackProjectile : public ProjectileScript {
public:
    enum class State { Throw, Back };

    explicit ThrowBackProjectile(SpellProjectile& projectile);

    State ThrowState = State::Throw;
    void SetThrow() { ThrowState = State::Throw; }
    void SetBack() { ThrowState = State::Back; }

private:
    void Fly(SpellProjectile& projectile, float deltaTime) override;

    float directionAngle;
    engine::Ref<engine::SceneObject> thrower;
};

} // namespace game
