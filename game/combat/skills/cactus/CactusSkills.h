#pragma once
#include "game/combat/skills/LobbingSkill.h"

namespace game {

/// A channel that lobs a projectile straight up every `DelayPerEmission`. Each lob shows its own telegraph as it falls.
class MonsterCactus4Skill2 : public LobbingSkill {
public:
    using Skill::CreateProjectileAsync;
    ProjectileTask CreateProjectileAsync(ProjectileData row, float recoil, int ricochets) override;

private:
    void StartChannel() override;
    void OnSpellChanneling() override;
    engine::Task<> Lob();

    float createProjectileTiming = 0; // seconds since the last lob
};

/// A cast that nothing interrupts and at whose end the caster dies. It is the blow of `MonsterCactus4Elite`.
class MonsterCactus4SuicideSkill : public Skill {
public:
    using Skill::Execute;
    bool Execute(AttackableUnit* target, const glm::vec3& direction) override;
    void Interrupt() override;

private:
    void FinishCast() override;
};

} // namespace game
