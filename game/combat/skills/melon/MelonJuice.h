#pragma once
#include "game/combat/skills/IntervalTimer.h"
#include "game/combat/skills/Skill.h"

// What the melon general spills.

namespace game {

/// Its projectiles are pools that hurt everybody in them at a fixed tick. The tick waits while they are empty.
class MelonBossSpell05 : public Skill {
public:
    static constexpr ScriptLabel labels[]{"dot_tick_time", "dot_damage"};

private:
    void LoadAdditionalData(const game::SpellData& row) override;
    void OnSpellCast() override;
    void OnUpdate(float deltaTime) override;
    void OnSpellProjectileTriggerHit(CollisionDetector&, SpellProjectile&) override {}
    void OnSpellProjectileTriggerHitStay(CollisionDetector& detector, SpellProjectile& projectile) override;
    void OnSpellProjectileTriggerHitExit(CollisionDetector& detector, SpellProjectile& projectile) override;
    void OnSpellProjectileReachedDestination(bool isInterrupted, SpellProjectile& projectile) override;

    void DealTick(AttackableUnit& unit);

    IntervalTimer ticks;
    float dotDamage = 0;
    Units hitCharacters; // who stands in a pool, in the order of entering
};

/// A line of touching spheres that hit, and a little later a second line in their place that poisons and slows.
/// No interrupt stops either line.
class MelonBossSpell05_New : public Skill { // NOLINT(readability-identifier-naming): rows name it so
public:
    static constexpr ScriptLabel labels[]{{"aoe_projectile_id", "ProjectileDatas"},
                                          {"aoe_dot_buff_id", "SpellBuffAddDatas"},
                                          {"aoe_slow_buff_id", "SpellBuffAddDatas"},
                                          "launch_aoe_delay"};
    static void CheckRow(const game::SpellData& row);

private:
    void Construct(AttackableUnit* owner, const game::SpellData& row, BaseEquipment* equipment) override;
    void LoadAdditionalData(const game::SpellData& row) override;
    engine::Task<> LaunchProjectiles() override;
    void OnSpellProjectileTriggerHit(CollisionDetector& detector, SpellProjectile& projectile) override;
    void OnSpellProjectileCollideHit(CollisionDetector& detector, const engine::Contact& contact,
                                     SpellProjectile& projectile) override;
    void OnSpellProjectileTriggerHitStay(CollisionDetector& detector, SpellProjectile& projectile) override;

    /// Both lines take their radii from the spell's own projectile row.
    engine::Task<> LaunchLine(ProjectileData row);
    void OnLevelCleared();

    std::optional<ProjectileData> aoeProjectileData;
    float launchAoeDelay = 0;           // seconds between the starts of the lines
    std::vector<float> projectileScale; // of each sphere, from the boss outwards
    int aoeDotBuffId = 0;
    int aoeSlowBuffId = 0;
    engine::Ref<AttackableUnit> lastSlowed;
};

} // namespace game
