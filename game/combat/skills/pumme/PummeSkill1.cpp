#include "game/combat/skills/pumme/PummeSkill1.h"

#include "engine/core/Random.h"
#include "engine/core/Rotation.h"
#include "game/combat/core/projectiles/SpellProjectile.h"
#include "game/combat/core/records/CastInfo.h"
#include "game/combat/core/records/DashParameter.h"
#include "game/combat/core/units/AttackableUnit.h"
#include "game/core/GameHelper.h"
#include "game/core/MathHelper.h"

#include <utility>

namespace game {

void PummeSkill1::LoadAdditionalData(const game::SpellData& row) {
    LeapSkill::LoadAdditionalData(row);
    const LabelledValues values(row.AdditionalDatas);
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

void PummeSkill1::OnSpellStartDashing(DashMetaData& dash) {
    LeapSkill::OnSpellStartDashing(dash);
    if (SpellData.RangeIndicatorConfig.size() < 2) return;
    SpellRangeIndicator ring = SpellData.RangeIndicatorConfig.back();
    ring.Duration = glm::distance(Owner->Position(), dash.Destination) / SpellData.DashSpeed;
    const glm::vec3 aim = std::exchange(castInfo->CastDirection, {0, 0, 1});
    ShowRangeIndicator(ring, dash.Destination * glm::vec3(1, 0, 1));
    castInfo->CastDirection = aim;
}

void PummeSkill1::OnLanded() {
    if (Owner) PlayVfx(groundImpactVfx, {.position = Owner->Position()});
    engine::Start(LaunchProjectiles());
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
