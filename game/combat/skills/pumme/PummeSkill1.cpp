#include "game/combat/skills/pumme/PummeSkill1.h"

#include "engine/core/Maths.h"
#include "engine/core/Random.h"
#include "engine/core/Rotation.h"
#include "game/combat/core/projectiles/SpellProjectile.h"
#include "game/combat/core/records/CastInfo.h"
#include "game/combat/core/records/DashParameter.h"
#include "game/combat/core/units/AttackableUnit.h"
#include "game/core/GameHelper.h"
#include "game/core/MathHelper.h"

#include <algorithm>
#include <cmath>

namespace game {

void PummeSkill1::LoadAdditionalData(const game::SpellData& row) {
    const LabelledValues values(row.AdditionalDatas);
    minDashHeight = values.Thousandths("min_dash_height");
    maxDashHeight = values.Thousandths("max_dash_height");
    minJumpRange = values.Thousandths("min_jump_range");
    groundImpactVfx = values.Whole("ground_impact_vfx");
}

bool PummeSkill1::Execute(AttackableUnit*, const glm::vec3&) {
    if (State == SpellState::Cooldown || !Owner) return false;
    castInfo = CreateCastInfo();
    castInfo->CastDirection = MathHelper::RotateVector({0, 0, 1}, GameHelper::PsudoRandom() * 360);
    // The cast range counts twice: as the upper bound of the draw, and as its factor.
    const float distance = engine::Random::Range(minJumpRange, SpellData.CastRange) * SpellData.CastRange;
    castInfo->TargetPosition = Owner->Position() + castInfo->CastDirection * distance;
    Execute();
    return true;
}

glm::vec3 PummeSkill1::GetDashDirection() {
    return engine::Normalized(castInfo->TargetPosition - GetActorPosition());
}

float PummeSkill1::GetCalculateDistance() {
    return glm::distance(Owner->Position(), FindLandingPlace());
}

void PummeSkill1::OnSpellStartDashing(DashMetaData& dash) {
    votes.Add(*Owner, {&CharacterStatus::IgnoreStun, &CharacterStatus::IgnoreKnockBack});
    Skill::OnSpellStartDashing(dash);
    const glm::vec3 way = dash.Destination - GetActorPosition();
    dashDistance = std::hypot(way.x, way.z);
    const float share = SpellData.CastRange > 0 ? std::min(dashDistance / SpellData.CastRange, 1.0f) : 0;
    dashHeight = std::lerp(minDashHeight, maxDashHeight, share);
}

void PummeSkill1::OnSpellDashing(DashMetaData& dash) {
    Skill::OnSpellDashing(dash);
    // The hit of a dash may have ended it.
    if (State == SpellState::Dashing)
        LiftAlongArc(dashHeight, dashDistance > 0 ? dash.DashedDistance / dashDistance : 0);
}

void PummeSkill1::OnSpellStopDashing(DashMetaData& dash) {
    TakeBack();
    if (Owner) PlayVfx(groundImpactVfx, {.position = Owner->Position()});
    engine::Start(LaunchProjectiles());
    Skill::OnSpellStopDashing(dash);
}

void PummeSkill1::TakeBack() {
    Skill::TakeBack();
    LiftAlongArc(0, 0);
}

Spell::ProjectileTask PummeSkill1::CreateProjectileAsync(ProjectileData row, float recoil, int ricochets) {
    if (!Owner || Owner->IsDead()) co_return nullptr;
    const glm::vec3 direction = MathHelper::RotateVector({0, 0, 1}, recoil);
    ProjectileLaunch launch{.row = std::move(row),
                            .position = GetMuzzlePosition(direction),
                            .direction = direction,
                            .yaw = recoil,
                            .facing = engine::Rotation::FromYaw(recoil),
                            .ricochets = ricochets};
    co_return co_await SpawnProjectile(std::move(launch));
}

} // namespace game
