#pragma once
#include "game/combat/skills/Skill.h"

namespace game {

/// The row's plain cast.
class MinotaurP2Skill1 : public Skill {};

/// A charge at the hero that turns towards them again at each wall, and ends at the third. The boss's tree pushes it
/// ahead; a projectile that rides on it reports what it touches.
class MinotaurP2Skill2 : public Skill {
public:
    static constexpr int ramProjectileId = 93;

    /// However the latest charge has ended.
    bool IsFinishSpell() const { return isFinishSpell; }
    /// Whether the tree may push the boss yet.
    virtual bool CanMove() const { return true; }

    void OnSpellProjectileTriggerHit(CollisionDetector& detector, SpellProjectile& projectile) override;
    void OnSpellProjectileTriggerHitStay(CollisionDetector& detector, SpellProjectile& projectile) override;
    void OnSpellProjectileReachedDestination(bool isInterrupted, SpellProjectile& projectile) override;

protected:
    void StartCast() override;
    void FinishCast() override;
    void TakeBack() override;
    virtual void HitWall();
    /// Slides the boss back from what it has run into.
    void Recoil(float distance, float seconds);

private:
    void LoadAdditionalData(const game::SpellData& row) override;
    void CastingUpdate(float deltaTime) override { AdvanceCast(deltaTime); }

    engine::Task<> AttachRam();
    bool RunsInto(const CollisionDetector& detector) const;

    std::optional<ProjectileData> attachingProjectileData;
    engine::Ref<SpellProjectile> attachingProjectile;
    int triggerObstacle = 0; // walls of this charge
    int chargeNumber = 0;
    bool isFinishSpell = false;
};

/// A charge that stops at the first wall or victim.
class MinotaurP3Skill4 : public MinotaurP2Skill2 {
    void HitWall() override { Stop(); }
    void ProjectileHitCharacter(AttackableUnit& unit, SpellProjectile& projectile) override;
    void Stop();
};

} // namespace game
