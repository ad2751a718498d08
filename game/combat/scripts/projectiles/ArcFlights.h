#pragma once
#include "game/combat/core/projectiles/ProjectileScript.h"

namespace game {

class SpellIndicatorVisualizer;

/// Is lobbed onto its target position in one second, however far that is.
class ThrowedBombProjectile : public ProjectileScript {
public:
    explicit ThrowedBombProjectile(SpellProjectile& projectile);

protected:
    virtual float ArcsPerSecond() const { return 1; }

private:
    void Fly(SpellProjectile& projectile, float deltaTime) override;

    float arcHeight;
    float progress = 0; // from 0 to 1
};

/// The same arc, in a time that depends on its speed.
class OrangeBounceProjectile : public ThrowedBombProjectile {
public:
    using ThrowedBombProjectile::ThrowedBombProjectile;

private:
    float ArcsPerSecond() const override;
};

/// Rises to a turning point, then falls on where its target stands at that moment, with a telegraph on the ground.
class MonsterCactus4Bullet : public ProjectileScript {
public:
    explicit MonsterCactus4Bullet(SpellProjectile& projectile);

    void OnProjectileSetDie() override;

protected:
    /// Asked once, at the turning point; its height doesn't count.
    virtual glm::vec3 ChooseLanding() const;

private:
    void Fly(SpellProjectile& projectile, float deltaTime) override;
    void Rise(SpellProjectile& projectile, float deltaTime);
    void ShowIndicator(const SpellProjectile& projectile);

    glm::vec3 turningPoint;
    glm::vec3 landing{0};
    bool isFalling = false;
    engine::Ref<SpellIndicatorVisualizer> indicator;
};

/// Falls on its target position instead, which its spell scatters.
class BananaSkill3Bullet : public MonsterCactus4Bullet {
public:
    using MonsterCactus4Bullet::MonsterCactus4Bullet;

private:
    glm::vec3 ChooseLanding() const override;
};

} // namespace game
