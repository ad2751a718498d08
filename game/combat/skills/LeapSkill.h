#pragma once
#include "game/combat/skills/Skill.h"

namespace game {

/// Base of the leaps to the aimed point, the higher the longer they are. In the air nothing stuns or pushes the leaper.
class LeapSkill : public Skill {
protected:
    /// Reads "min_dash_height" and "max_dash_height".
    void LoadAdditionalData(const game::SpellData& row) override;
    /// Back on the ground, before the row's own landing.
    virtual void OnLanded() {}
    void OnSpellStartDashing(DashMetaData& dash) override;

private:
    AttackableUnit* GetDashTarget() const override { return Owner.Get(); }
    glm::vec3 GetDashDirection() override;
    float GetCalculateDistance() override;
    void OnSpellDashing(DashMetaData& dash) override;
    void OnSpellStopDashing(DashMetaData& dash) override;
    void TakeBack() override;

    float minDashHeight = 0; // of a leap on the spot
    float maxDashHeight = 0; // of a leap as long as the cast range
    float dashDistance = 0;  // of the running leap, on the ground; 0 while there is none
    float dashHeight = 0;
};

} // namespace game
