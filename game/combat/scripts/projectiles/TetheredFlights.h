#pragma once
#include "game/combat/core/projectiles/ProjectileScript.h"

#include <cstdint>

namespace engine {
class SceneObject;
}

namespace game {

class AttackableUnit;
class BlockShield;

// Projectiles that stay with somebody. None of them ends by itself.

/// Sticks to a unit. Once its target is dead it reports an interrupted arrival in every frame, until its spell ends it.
class AttachTargetProjectile : public ProjectileScript {
public:
    using ProjectileScript::ProjectileScript;
    /// Null changes nothing.
    void SetAttachTarget(AttackableUnit* target);

private:
    void Fly(SpellProjectile& projectile, float deltaTime) override;

    engine::Ref<AttackableUnit> carrier;
};

/// One shield in the ring that a `BlockShield` turns around its target. Unlike other projectiles it touches
/// projectiles.
class BlockShieldProjectile : public ProjectileScript {
public:
    explicit BlockShieldProjectile(SpellProjectile& projectile);

    std::uint8_t Index = 0;
    /// Takes that place in the ring.
    void SetIndex(std::uint8_t index);

private:
    void Fly(SpellProjectile& projectile, float deltaTime) override;

    engine::Ref<BlockShield> ring;
    glm::vec3 spoke{0}; // from the target to the shield, before the ring's turn
};

/// Trails after a point beside its target, and jumps there when left far behind.
class ElementalBallProjectile : public ProjectileScript {
public:
    explicit ElementalBallProjectile(SpellProjectile& projectile);

    glm::vec3 PositionOffset;

private:
    void Fly(SpellProjectile& projectile, float deltaTime) override;
};

/// Circles an object. Its speed counts in degrees a second.
class OrbitProjectile : public ProjectileScript {
public:
    using ProjectileScript::ProjectileScript;

    engine::Ref<engine::SceneObject> OrbitTarget;
    float OrbitRadius = 0;
    void SetOrbitTarget(engine::SceneObject* target);
    void SetOrbitRadius(float radius) { OrbitRadius = radius; }

private:
    void Fly(SpellProjectile& projectile, float deltaTime) override;

    float currentOrbitAngle = 0;
};

} // namespace game
