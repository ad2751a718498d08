#pragma once
#include "game/combat/skills/Skill.h"

namespace game {

/// A long, headless cast that fires at intervals, each time at a random target nearby or else at the ground. It fires
/// one shot more than the row's `ProjectilePerLaunch`. The row's telegraph marks the landing of each shot, not the
/// cast.
class JackSkill03 : public Skill {
public:
    static constexpr ScriptLabel labels[]{"fire_interval"};

    using Skill::Execute;
    bool Execute(AttackableUnit* target, const glm::vec3& direction) override;
    /// As far as the seeds fly.
    std::shared_ptr<BaseIndicatorConfig> GetSpellIndicatorConfig() const override;

private:
    void LoadAdditionalData(const game::SpellData& row) override;
    void ResetTimer() override;
    void ResetVariables() override;
    void UpdateRangeIndicator(float deltaTime) override {}
    void CastingUpdate(float deltaTime) override;
    void OnSpellCast() override;
    void FinishCast() override;
    void TakeBack() override;

    void SetFiringLook(bool isOn);
    glm::vec3 ChooseLanding() const;
    engine::Task<> CreateFire();

    float fireInterval = 0; // seconds
    float currentFireInterval = 0;
    int currentIntervalTurn = 0; // shots of this cast
    bool looksFiring = false;
};

} // namespace game
