#pragma once
#include "game/combat/skills/Skill.h"

namespace game {

/// A leap to the aimed point, the higher the longer it is. In the air nothing stuns or pushes the leaper.
class BuckSkill2 : public Skill {
public:
    static constexpr ScriptLabel labels[]{"min_dash_height", "max_dash_height"};

private:
    void LoadAdditionalData(const game::SpellData& row) override;
    AttackableUnit* GetDashTarget() const override { return Owner.Get(); }
    glm::vec3 GetDashDirection() override;
    float GetCalculateDistance() override;
    void OnSpellStartDashing(DashMetaData& dash) override;
    void OnSpellDashing(DashMetaData& dash) override;
    void OnSpellStopDashing(DashMetaData& dash) override;
    void TakeBack() override;

    float minDashHeight = 0; // of a leap on the spot
    float maxDashHeight = 0; // of a leap as long as the cast range
    float dashDistance = 0;  // of the running leap, on the ground; 0 while there is none
    float dashHeight = 0;
};

/// The row's fan of knives, aimed with one arrow for each.
class BuckSkill3 : public Skill {
public:
    std::shared_ptr<BaseIndicatorConfig> GetSpellIndicatorConfig() const override;
};

} // namespace game
