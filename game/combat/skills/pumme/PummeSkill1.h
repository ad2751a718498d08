#pragma once
#include "game/combat/skills/Skill.h"

namespace game {

/// Leaps to a random place nearby, and on landing launches a ring whose directions are those of the world.
class PummeSkill1 : public Skill {
public:
    static constexpr ScriptLabel labels[]{
        "min_dash_height", "max_dash_height", "min_jump_range", {"ground_impact_vfx", "VfxDatas"}};

    using Skill::Execute;
    /// Ignores both arguments.
    bool Execute(AttackableUnit* target, const glm::vec3& direction) override;
    using Skill::CreateProjectileAsync;
    ProjectileTask CreateProjectileAsync(ProjectileData row, float recoil, int ricochets) override;

private:
    void LoadAdditionalData(const game::SpellData& row) override;
    bool CheckForLaunchProjectile() const override { return false; }

    AttackableUnit* GetDashTarget() const override { return Owner.Get(); }
    glm::vec3 GetDashDirection() override;
    float GetCalculateDistance() override;
    bool UseForcedDash() const override { return true; }
    void OnSpellStartDashing(DashMetaData& dash) override;
    void OnSpellDashing(DashMetaData& dash) override;
    void OnSpellStopDashing(DashMetaData& dash) override;
    void TakeBack() override;

    float minDashHeight = 0; // metres, of the shortest jump
    float maxDashHeight = 0; // of a jump as long as the cast range
    float minJumpRange = 0;
    int groundImpactVfx = 0;
    float dashDistance = 0; // of the running jump
    float dashHeight = 0;
};

} // namespace game
