#pragma once
#include "engine/tween/Tween.h"
#include "game/combat/core/spells/PassiveSpell.h"
#include "game/combat/skills/minotaur/ChargeSkills.h"

namespace game {

struct CharacterDieParameters;

/// A charge with a trail that sets off after half a second and stops at the first wall.
class TumbleHornSkill1 : public MinotaurP2Skill2 {
public:
    bool CanMove() const override { return !runUp.IsRunning(); }

private:
    void StartCast() override;
    void HitWall() override;
    void TakeBack() override;

    engine::Tween runUp;
};

/// A grab: the boss clings to whoever its area finds, untouchable, for three seconds. The cast ends when it lets go.
class TumbleHornSkill2 : public Skill {
public:
    /// However the latest grab has ended.
    bool IsFinishSpell() const { return isFinishSpell; }

    void OnUpdate(float deltaTime) override;
    void ApplyAoeEffect(const std::shared_ptr<CastInfo>& cast, const Units& targets, SpellProjectile* projectile,
                        ApplyEffectType phase) override;

private:
    void StartCast() override;
    void CastingUpdate(float deltaTime) override { AdvanceCast(deltaTime); }
    void FinishCast() override;
    void TakeBack() override;
    void StickToPlayer(AttackableUnit& victim);

    engine::Ref<AttackableUnit> stickTarget;
    engine::Tween cling;
    bool isFinishSpell = false;
};

/// Launches the row's projectiles straight ahead when its owner dies.
class TumbleHornSkill3 : public PassiveSpell {
public:
    void Active() override;
    void Disable() override;
    using PassiveSpell::CreateProjectileAsync;
    ProjectileTask CreateProjectileAsync(ProjectileData row, float recoil, int ricochets) override;

private:
    void OnCharacterDie(const CharacterDieParameters& death);
};

} // namespace game
