#pragma once
#include "game/combat/skills/Skill.h"

namespace game {

/// Base of the skills whose projectiles pass units and walls, and end as a field: a projectile that rests on the ground
/// and acts on whoever stands in it.
class FieldSkill : public Skill {
protected:
    /// None without a row.
    ProjectileTask CreateField(std::optional<ProjectileData> row, glm::vec3 position, bool playsLaunchVfx);

private:
    void ProjectileHitCharacter(AttackableUnit&, SpellProjectile&) override {}
    void ProjectileHitObstacle(IObstacle&, SpellProjectile&) override {}
    void ProjectileCollideObstacle(IObstacle&, const engine::Contact&, SpellProjectile&) override {}
};

/// A throw that leaves a time field, which applies the row's effects in every physics step. Only the latest field acts.
class LunaSkill1 : public FieldSkill {
public:
    static constexpr ScriptLabel labels[]{{"time_field_projectile_id", "ProjectileDatas"}};

    void OnSpellProjectileReachedDestination(bool isInterrupted, SpellProjectile& projectile) override;
    void OnSpellProjectileTriggerHitStay(CollisionDetector& detector, SpellProjectile& projectile) override;

private:
    void LoadAdditionalData(const game::SpellData& row) override;
    engine::Task<> CreateTimeField(glm::vec3 position);
    void ApplyTimeFieldEffect(AttackableUnit& unit);

    std::optional<ProjectileData> timeFieldProjectileData;
    engine::Ref<SpellProjectile> timeFieldProjectile;
};

/// A thrown clock that lands as a bomb and runs at the nearest target, or else anywhere. It explodes there and leaves a
/// field that grants the hit buffs. Only the latest bomb explodes, but all fields act.
class LunaSkill2 : public FieldSkill {
public:
    static constexpr ScriptLabel labels[]{{"clock_bomb_target_projectile_id", "ProjectileDatas"},
                                          {"clock_bomb_non_target_projectile_id", "ProjectileDatas"},
                                          {"clock_bomb_field_id", "ProjectileDatas"},
                                          "bomb_finding_range"};

    engine::Task<> LaunchProjectiles() override;
    void OnSpellProjectileReachedDestination(bool isInterrupted, SpellProjectile& projectile) override;
    void OnSpellProjectileTriggerHitStay(CollisionDetector& detector, SpellProjectile& projectile) override;

private:
    void LoadAdditionalData(const game::SpellData& row) override;
    void StartCast() override;
    void OnSpellCast() override;
    void TakeBack() override;
    void ShowClockInHand(bool isShown);
    engine::Task<> CreateClockBomb(glm::vec3 position);
    void Explode(SpellProjectile& bomb);
    void ApplyClockBombEffect(AttackableUnit& unit);

    float clockBombTargetFindingRange = 0;
    std::optional<ProjectileData> clockBombFollowTargetData, clockBombGoToPositionData, clockBombField;
    engine::Ref<SpellProjectile> clockBomb;
};

/// A blink to the aimed point. From its start to its cast point nothing hurts, stuns or pushes its caster.
class LunaSkill3 : public Skill {
private:
    void OnSpellPreCast() override;
    void OnSpellCast() override;
    void OnSpellPostCast() override;

    glm::vec3 blinkPosition{0};
};

} // namespace game
