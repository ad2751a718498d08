#pragma once
#include "game/combat/skills/Skill.h"

namespace game {

/// A lob that bounces on from where it lands, each time with an area that is a tenth smaller. All projectiles of the
/// spell share one count of bounces, which a new launch resets.
class EliteOrangeSpell : public Skill {
public:
    static constexpr ScriptLabel labels[]{"distance_bounce"};

    float GetSpellAoeCircleRadius() const override;
    void OnSpellProjectileReachedDestination(bool isInterrupted, SpellProjectile& projectile) override;

protected:
    EliteOrangeSpell(int bounceProjectileId, int mostBounces)
        : idExtraProjectile(bounceProjectileId), mostBounces(mostBounces) {}

    engine::Task<> LaunchProjectiles() override;
    /// The projectiles of one bounce; the first has the number 1.
    virtual engine::Task<> LaunchExtraProjectile(int bounce) = 0;
    /// One projectile from the latest landing, `turn` degrees off the cast's direction, under that telegraph of the
    /// row.
    engine::Task<> CreateExtraProjectile(float turn, std::size_t telegraph);

private:
    void LoadAdditionalData(const game::SpellData& row) override;

    const int idExtraProjectile;
    const int mostBounces;
    std::optional<ProjectileData> extraProjectileData;
    float distance = 0; // metres of one bounce
    int timeBound = 0;  // bounces since the launch
    glm::vec3 lastPos{0};
};

/// Bounces twice straight on. The row's telegraphs 1 and 2 mark the bounces.
class EliteOrangeSpell01 : public EliteOrangeSpell {
public:
    EliteOrangeSpell01() : EliteOrangeSpell(52, std::size(extraVfxIds)) {}

private:
    static constexpr int extraVfxIds[]{116, 117}; // of the bounces' landings

    engine::Task<> LaunchProjectiles() override;
    engine::Task<> LaunchExtraProjectile(int bounce) override;
};

/// Splits once, to both sides.
class EliteOrangeSpell02 : public EliteOrangeSpell {
public:
    EliteOrangeSpell02() : EliteOrangeSpell(53, 1) {}

private:
    engine::Task<> LaunchExtraProjectile(int bounce) override;
};

} // namespace game
