#pragma once
#include "engine/tween/Tween.h"
#include "game/combat/skills/jack/HeadSkill.h"

#include <array>

namespace game {

struct CharacterDieParameters;

/// Heads that circle their caster. Each further press moves them to the next of three orbits. At the end of its life a
/// head applies the row's area and flies back.
class JackSkill01 : public HeadSkill {
public:
    static constexpr ScriptLabel labels[]{
        "middle_radius",    "max_radius",          "radius_change_time", "max_treat_or_trick_stack_level",
        "min_radius_speed", "middle_radius_speed", "max_radius_speed"};

    /// The last head of the latest launch, until it is removed.
    engine::Ref<SpellProjectile> Projectile;

    void Disable() override;
    bool CanBeInteracted() const override;
    /// As far as its heads circle at first.
    std::shared_ptr<BaseIndicatorConfig> GetSpellIndicatorConfig() const override;
    using HeadSkill::Execute;
    bool Execute(AttackableUnit* target, const glm::vec3& direction) override;
    void Interrupt() override;
    engine::Task<> LaunchProjectiles() override;
    /// Also ends a head early.
    void OnSpellProjectileReachedDestination(bool isInterrupted, SpellProjectile& projectile) override;

protected:
    void AddListeners() override;

private:
    struct Orbit {
        float radius = 0;
        float speed = 0; // degrees a second
    };

    void LoadAdditionalData(const game::SpellData& row) override;
    void ResetVariables() override;

    void ChangeOrbit(Orbit from, Orbit to);
    engine::Task<> ForceProjectileReachDestination(bool isInterrupted, engine::Ref<SpellProjectile> head);
    engine::Task<> RecallAndCoolDown(bool isInterrupted, engine::Ref<SpellProjectile> head);
    engine::Task<> OnLevelCleared();

    std::array<Orbit, 3> orbits{};
    std::size_t stage = 0;
    float changeRadiusTime = 0; // seconds
    std::vector<engine::Ref<SpellProjectile>> orbitProjectiles;
    engine::Tween orbitChange;
};

/// A boss's circling heads, which also destroy the projectiles of others.
class JackBossSkill2 : public JackSkill01 {
public:
    static constexpr int sparedProjectileId = 26;

    using JackSkill01::CreateProjectileAsync;
    ProjectileTask CreateProjectileAsync(ProjectileData row, float recoil, int ricochets) override;
    void OnSpellProjectileTriggerHit(CollisionDetector& detector, SpellProjectile& projectile) override;

private:
    void AddListeners() override;
    /// Its heads don't outlive it.
    void OnCharacterDie(const CharacterDieParameters& death);
};

} // namespace game
