#pragma once
#include "game/combat/skills/LeapSkill.h"

namespace game {

/// Leaps to a random place nearby, and on landing launches a ring whose directions are those of the world. The row's
/// last telegraph lies there during the leap.
class PummeSkill1 : public LeapSkill {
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
    bool UseForcedDash() const override { return true; }
    void OnSpellStartDashing(DashMetaData& dash) override;
    void OnLanded() override;

    float minJumpRange = 0;
    int groundImpactVfx = 0;
};

} // namespace game
