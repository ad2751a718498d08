#pragma once
#include "game/combat/skills/Skill.h"

namespace game {

/// Its projectile is a fuse: when that arrives, an explosion stands around the boss and hurts at intervals.
class CococopterSkill : public Skill {
public:
    static constexpr ScriptLabel labels[]{"dame_interval", {"explosion_projectile_id", "ProjectileDatas"}};

    void OnSpellProjectileReachedDestination(bool isInterrupted, SpellProjectile& projectile) override;
    void OnSpellProjectileTriggerHit(CollisionDetector& detector, SpellProjectile& projectile) override;
    void OnSpellProjectileTriggerHitStay(CollisionDetector& detector, SpellProjectile& projectile) override;

private:
    void LoadAdditionalData(const game::SpellData& row) override;
    void OnSpellCast() override;
    engine::Task<> LaunchAoeProjectitles();

    int explosionProjectID = 0;
    float dameInterval = 0; // seconds
};

} // namespace game
