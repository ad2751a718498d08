#include "game/combat/skills/buck/BuckSkills.h"

#include "engine/core/Maths.h"
#include "game/combat/core/records/CastInfo.h"
#include "game/combat/core/records/DashParameter.h"
#include "game/combat/core/units/AttackableUnit.h"
#include "game/presentation/indicators/IndicatorConfig.h"

#include <glm/geometric.hpp>

namespace game {

// ---- The leap

void BuckSkill2::LoadAdditionalData(const game::SpellData& row) {
    const LabelledValues values(row.AdditionalDatas);
    minDashHeight = values.Thousandths("min_dash_height");
    maxDashHeight = values.Thousandths("max_dash_height");
}

glm::vec3 BuckSkill2::GetDashDirection() {
    return Owner ? engine::Normalized(castInfo->TargetPosition - Owner->Position()) : glm::vec3(0);
}

float BuckSkill2::GetCalculateDistance() {
    return glm::distance(Owner->Position(), FindLandingPlace());
}

void BuckSkill2::OnSpellStartDashing(DashMetaData& dash) {
    votes.Add(*Owner, {&CharacterStatus::IgnoreStun, &CharacterStatus::IgnoreKnockBack});
    Skill::OnSpellStartDashing(dash);
    const glm::vec3 way = dash.Destination - Owner->Position();
    dashDistance = std::hypot(way.x, way.z);
    const float share = dashDistance < SpellData.CastRange ? dashDistance / SpellData.CastRange : 1;
    dashHeight = std::lerp(minDashHeight, maxDashHeight, share);
}

void BuckSkill2::OnSpellDashing(DashMetaData& dash) {
    Skill::OnSpellDashing(dash);
    if (dashDistance > 0) LiftAlongArc(dashHeight, dash.DashedDistance / dashDistance);
}

void BuckSkill2::OnSpellStopDashing(DashMetaData& dash) {
    TakeBack();
    Skill::OnSpellStopDashing(dash);
}

void BuckSkill2::TakeBack() {
    Skill::TakeBack();
    if (std::exchange(dashDistance, 0) > 0) LiftAlongArc(0, 0);
}

// ---- The fan

std::shared_ptr<BaseIndicatorConfig> BuckSkill3::GetSpellIndicatorConfig() const {
    const game::SpellData& row = SpellData;
    return std::make_shared<BuckSkill3IndicatorConfig>(row.SpellIndicatorPath, GetCastRange(), row.AoeConeAngle,
                                                       row.AoeCircleRadius, glm::vec2(row.AoeRectSizes),
                                                       row.ProjectilePerLaunch, row.RecoilPerProjectileLaunch);
}

} // namespace game
