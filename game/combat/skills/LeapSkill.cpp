#include "game/combat/skills/LeapSkill.h"

#include "engine/core/Maths.h"
#include "game/combat/core/records/CastInfo.h"
#include "game/combat/core/records/DashParameter.h"
#include "game/combat/core/units/AttackableUnit.h"

#include <glm/geometric.hpp>

namespace game {

void LeapSkill::LoadAdditionalData(const game::SpellData& row) {
    const LabelledValues values(row.AdditionalDatas);
    minDashHeight = values.Thousandths("min_dash_height");
    maxDashHeight = values.Thousandths("max_dash_height");
}

glm::vec3 LeapSkill::GetDashDirection() {
    return Owner ? engine::Normalized(castInfo->TargetPosition - Owner->Position()) : glm::vec3(0);
}

float LeapSkill::GetCalculateDistance() {
    return glm::distance(Owner->Position(), FindLandingPlace());
}

void LeapSkill::OnSpellStartDashing(DashMetaData& dash) {
    votes.Add(*Owner, {&CharacterStatus::IgnoreStun, &CharacterStatus::IgnoreKnockBack});
    Skill::OnSpellStartDashing(dash);
    const glm::vec3 way = dash.Destination - Owner->Position();
    dashDistance = std::hypot(way.x, way.z);
    const float share = dashDistance < SpellData.CastRange ? dashDistance / SpellData.CastRange : 1;
    dashHeight = std::lerp(minDashHeight, maxDashHeight, share);
}

void LeapSkill::OnSpellDashing(DashMetaData& dash) {
    Skill::OnSpellDashing(dash);
    if (dashDistance > 0) LiftAlongArc(dashHeight, dash.DashedDistance / dashDistance);
}

void LeapSkill::OnSpellStopDashing(DashMetaData& dash) {
    TakeBack();
    OnLanded();
    Skill::OnSpellStopDashing(dash);
}

void LeapSkill::TakeBack() {
    Skill::TakeBack();
    if (std::exchange(dashDistance, 0) > 0) LiftAlongArc(0, 0);
}

} // namespace game
