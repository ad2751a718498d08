/*
 * Drives a spell that casts twice with a pause between, and a channel that fires rings of spikes
 * at listed times. The double cast is a small state machine: the end of the first cast opens the
 * pause instead of finishing, and the end of the second goes to the base. The spike channel
 * compares its clock with the next listed time and starts a ring as a coroutine, which places its
 * spikes by world angle and not by the cast's aim.
 */
#include "game/combat/skills/cacking/CackingSkills.h"

#include "engine/core/Loop.h"
#include "engine/core/Rotation.h"
#include "game/combat/core/projectiles/SpellProjectile.h"
#include "game/combat/core/records/CastInfo.h"
#include "game/combat/core/units/AttackableUnit.h"
#include "game/core/MathHelper.h"

#include <fmt/format.h>
#include <utility>

namespace game {
namespace {

constexpr float shortestRayDelay = 0.001f; // seconds; below it a ring is fired in one frame

std::vector<float> SpillTimesOf(const LabelledValues& values) {
    std::vector<float> times;
    // A count of 3 reads spill_bullet_time_0 to spill_bullet_time_2. A count of 0 gives an empty
    // list, which CheckRow refuses.
    for (int turn = 0; turn < values.Whole("spill_bullet_turn_count"); ++turn) {
        times.push_back(values.Thousandths(fmt::format("spill_bullet_time_{}", turn)));
    }
    return times;
}

} // namespace

// ---- Two casts

void CackingSkill04::LoadAdditionalData(const game::SpellData& row) {
    const LabelledValues values(row.AdditionalDatas);
    firstCastAnim = values.Text("first_anim");
    secondCastAnim = values.Text("second_anim");
    pauseLength = values.Thousandths("time_delay_between_anim");
}

void CackingSkill04::ResetTimer() {
    Skill::ResetTimer();
    // Without this reset a new cast would begin at the step where the last one stopped.
    step = Step::FirstCast;
    SpellData.CastAnimation = firstCastAnim;
}

void CackingSkill04::CastingUpdate(float deltaTime) {
    // The base update is left out during the pause, so its cast logic stands still while pauseLeft
    // runs down.
    if (step != Step::Pause) return Skill::CastingUpdate(deltaTime);
    pauseLeft -= deltaTime;
    if (pauseLeft <= 0) StartSecondCast();
}

void CackingSkill04::FinishCast() {
    // Only the second end reaches the base. The first gives the locks back and leaves the state
    // alone.
    if (step == Step::SecondCast) return Skill::FinishCast();
    ReleaseCastLocks();
    step = Step::Pause;
    pauseLeft = pauseLength;
}

void CackingSkill04::StartSecondCast() {
    // The step changes before StartCast, so that the next FinishCast ends the spell and doesn't
    // open another pause.
    step = Step::SecondCast;
    // The row's telegraphs show again.
    CurrentActiveTime = 0;
    activatedSpellIndicator = 0;
    SpellData.CastAnimation = secondCastAnim;
    StartCast();
}

// ---- Rings of spikes

void CackingSpikeSpell::CheckRow(const game::SpellData& row) {
    const LabelledValues values(row.AdditionalDatas);
    // The angle loop advances by this value and would never end at 0.
    RequireOfRow(values.Whole("angle_per_bullet_ray") > 0, "angle_per_bullet_ray must be above 0");
    RequireOfRow(!SpillTimesOf(values).empty(), "spill_bullet_turn_count must be above 0");
}

void CackingSpikeSpell::LoadAdditionalData(const game::SpellData& row) {
    const LabelledValues values(row.AdditionalDatas);
    anglePerSpill = values.Whole("angle_per_bullet_ray");
    cackingSpillTimes = SpillTimesOf(values);
}

void CackingSpikeSpell::OnSpellChanneling() {
    if (currentSpillIndex >= cackingSpillTimes.size()) return;
    // Only the next time is compared, and one call starts at most one ring. The times should
    // therefore ascend: after 0.5, an entry of 0.3 still waits for the first ring.
    if (CurrentChannelTime < cackingSpillTimes[currentSpillIndex]) return;
    ++currentSpillIndex;
    engine::Start(LaunchProjectiles());
}

void CackingSpikeSpell::UpdateRangeIndicator(float deltaTime) {
    if (!castInfo) return;
    // A telegraph lies along the cast. These show the rays, which don't turn with it.
    const glm::vec3 aim = std::exchange(castInfo->CastDirection, {0, 0, 1});
    Skill::UpdateRangeIndicator(deltaTime);
    castInfo->CastDirection = aim;
}

engine::Task<> CackingSpikeSpell::LaunchProjectiles() {
    TellScripts(&ISpellScript::LaunchProjectiles);
    if (!projectileData) co_return;

    const float delay = GetLaunchProjectileDelayEmission();
    // A step of 90 gives five spikes, at 0, 90, 180, 270 and 360. The owner is tested on each pass
    // because he may go during a delay.
    for (int angle = 0; angle <= 360 && Owner; angle += anglePerSpill) {
        const auto spike = co_await CreateProjectileAsync(*projectileData, static_cast<float>(angle), 0);
        // A spike that couldn't be made costs no delay, and the ring goes on with the next angle.
        if (!spike) continue;
        ApplyVfxForProjectile(spike.Get(), ProjectileVfxIds);
        if (delay >= shortestRayDelay) co_await engine::Delay(delay);
    }
}

Spell::ProjectileTask CackingSpikeSpell::CreateProjectileAsync(ProjectileData row, float angle, int) {
    // The angle arrives in the parameter that other skills use for recoil. An offset of 2 starts
    // the spike two units from the owner along its own ray.
    const glm::vec3 direction = MathHelper::RotateVector({0, 0, 1}, angle);
    return SpawnProjectile({.row = std::move(row),
                            .position = Owner->Position() + direction * SpellData.OffsetByCastDirect,
                            .direction = direction,
                            .yaw = angle,
                            .facing = engine::Rotation::FromYaw(angle)});
}

} // namespace game
