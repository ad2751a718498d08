/*
 * Runs a champion's three skills: an area aimed during its channel, a cast around himself that
 * grants a buff, and a rush that gathers speed. They raise flags on the hero while they run and
 * lower them in TakeBack, so each way out of a skill has to reach it. The first and third also
 * register with him in SetOwner, which lets him pass on aim, walls and units left behind. The rush
 * works out its length in StartCast, grows its speed scale on each dash update and remembers whom
 * it has hit.
 */
#include "game/combat/skills/bufeno/BufenoSkills.h"

#include "engine/core/Log.h"
#include "game/combat/core/records/CastInfo.h"
#include "game/combat/core/records/DashParameter.h"
#include "game/combat/core/stats/CharacterStats.h"

#include <algorithm>

namespace game {
namespace {

constexpr std::string_view rushAnimation = "skill_3_activated";

} // namespace

// Null for an empty owner or one of another class, so callers test the result.
BufenoChampion* BufenoSkill::Bufeno() const {
    return dynamic_cast<BufenoChampion*>(Owner.Get());
}

glm::vec3 BufenoAreaSkill::GetCastPosition(const CastInfo& cast) const {
    return Owner ? Owner->Position() : cast.TargetPosition;
}

void BufenoAreaSkill::FinishCast() {
    BufenoSkill::FinishCast();
    // This reaches the derived TakeBack, which ends aiming or lets the move animation play again.
    TakeBack();
}

// ---- The aimed area

bool BufenoSkill01::Execute(AttackableUnit* target, const glm::vec3& direction) {
    engine::Log::Debug("Execute");
    return BufenoAreaSkill::Execute(target, direction);
}

void BufenoSkill01::SetOwner(AttackableUnit* owner) {
    BufenoAreaSkill::SetOwner(owner);
    if (BufenoChampion* hero = Bufeno()) hero->SetSkill1(this);
}

void BufenoSkill01::SetFinalSelectedDirection(const glm::vec3& direction) {
    // A zero direction is stored here too, but it leaves the cast record's direction as it was.
    finalSelectDirection = direction;
    // A channel that runs out casts with the record of the first press, which would turn him back.
    if (castInfo && direction != glm::vec3(0)) castInfo->CastDirection = direction;
}

void BufenoSkill01::StartChannel() {
    BufenoAreaSkill::StartChannel();
    // The base call can end in an interruption, so the flag is read after it. An interrupted start
    // then doesn't leave the hero marked as aiming.
    SetAiming(!interrupted);
}

void BufenoSkill01::StartCast() {
    BufenoAreaSkill::StartCast();
    SetAiming(!interrupted);
    // From here on GetCastDirection returns his facing, which replaces the direction chosen during
    // the channel.
    finalSelectDirection = Owner->FaceDirection();
}

void BufenoSkill01::TakeBack() {
    BufenoAreaSkill::TakeBack();
    SetAiming(false);
}

void BufenoSkill01::SetAiming(bool isOn) {
    if (BufenoChampion* hero = Bufeno()) hero->SetIsInSkill1Action(isOn);
}

// ---- The regeneration

void BufenoSkill02::LoadAdditionalData(const game::SpellData& row) {
    regenBuffAddId = LabelledValues(row.AdditionalDatas).Whole("regen_buff_id");
}

glm::vec3 BufenoSkill02::GetCastDirection(const CastInfo& cast) const {
    return Owner ? Owner->FaceDirection() : cast.CastDirection;
}

void BufenoSkill02::StartCast() {
    BufenoAreaSkill::StartCast();
    if (BufenoChampion* hero = Bufeno()) hero->IgnoreMoveAnimation(!interrupted);
}

void BufenoSkill02::OnSpellCast() {
    BufenoAreaSkill::OnSpellCast();
    GrantOwnBuff(regenBuffAddId);
}

void BufenoSkill02::TakeBack() {
    BufenoAreaSkill::TakeBack();
    if (BufenoChampion* hero = Bufeno()) hero->IgnoreMoveAnimation(false);
}

// ---- The rush

void BufenoSkill03::CheckRow(const game::SpellData& row) {
    const LabelledValues values(row.AdditionalDatas);
    // At a scale of 1 or less the last speed wouldn't exceed the first, and the rush would gain
    // nothing.
    RequireOfRow(values.Thousandths("max_speed_scale") > 1, "max_speed_scale must be above 1000");
    // StartCast divides by the duration.
    RequireOfRow(values.Whole("dash_duration") > 0, "dash_duration must be above 0");
    values.Whole("self_stun_buff_add_id");
    values.Whole("cd_between_hit");
}

void BufenoSkill03::LoadAdditionalData(const game::SpellData& row) {
    const LabelledValues values(row.AdditionalDatas);
    maxSpeedScale = values.Thousandths("max_speed_scale");
    dashDuration = values.Thousandths("dash_duration");
    vulnerableBuffAddId = values.Whole("vulnerable_buff_add_id");
}

void BufenoSkill03::SetOwner(AttackableUnit* owner) {
    BufenoSkill::SetOwner(owner);
    if (BufenoChampion* hero = Bufeno()) hero->SetSkill3(this);
}

float BufenoSkill03::BaseSpeed() const {
    // An absent owner or stat gives 0, and with it a rush of no speed and no length.
    const Stat* speed = Owner ? Owner->Stats().GetBaseStat(BaseStatDefinitions::move_spd) : nullptr;
    return speed ? speed->BaseValue() : 0;
}

glm::vec3 BufenoSkill03::GetDashDirection() {
    return Owner ? Owner->FaceDirection() : glm::vec3(0);
}

void BufenoSkill03::StartCast() {
    // Units from the last rush must count as new, or their old hit counts would block them in this
    // one.
    hitTargets.clear();
    BufenoSkill::StartCast();
    if (interrupted) return;

    const float firstSpeed = BaseSpeed();
    const float lastSpeed = firstSpeed * maxSpeedScale;
    const float acceleration = (lastSpeed - firstSpeed) / dashDuration;
    dashAccelerateOvertime = acceleration / dashDuration;
    // The length is the mean of both speeds times the duration. A base speed of 4, a scale of 2
    // and 2 seconds give (4 + 8) / 2 * 2 = 12.
    estimateDashDistance = (firstSpeed + lastSpeed) / 2 * dashDuration;
    SetAnimationFlag(rushAnimation, true);
}

void BufenoSkill03::StartDashing() {
    // The scale still holds what the last rush grew it to, and GetDashSpeed multiplies by it, so
    // it is reset before the dash begins.
    currentSpeedScale = 1;
    BufenoSkill::StartDashing();
    if (State != SpellState::Dashing) return TakeBack(); // refused, or he stands at a wall
    ShowCountdown(true, dashDuration);
}

void BufenoSkill03::OnSpellCast() {
    BufenoSkill::OnSpellCast();
    // The state is read after the base call, so a rush that didn't get going grants no buff.
    if (State == SpellState::Dashing) GrantOwnBuff(vulnerableBuffAddId);
}

void BufenoSkill03::OnSpellDashing(DashMetaData& dash) {
    if (BufenoChampion* hero = Bufeno()) hero->SetIsInSkill3Action(true);
    BufenoSkill::OnSpellDashing(dash);
}

void BufenoSkill03::ApplyDashAoeEffect(const std::shared_ptr<CastInfo>& cast, DashMetaData& dash, const Units& targets,
                                       SpellProjectile* projectile, Ids buffs) {
    for (const auto& unit : targets) {
        if (!unit || !ValidateTarget(unit.Get())) continue;
        HitTargetInfo* hit = FindHit(*unit);
        if (hit) {
            // A unit already hit counts again only if the row allows repeats and he has left it
            // since. Otherwise staying in contact would hit it on each call.
            if (!SpellData.AllowDashHitSameTarget || !hit->wasExitHit) continue;
            ++hit->count;
        } else {
            dash.ObjectsHit.emplace_back(unit);
            // The pointer is good for this pass of the loop only, as the next emplace_back may
            // move the elements.
            hit = &hitTargets.emplace_back(HitTargetInfo{.target = unit});
        }
        ++dash.HitCount;
        // The first hit leaves count at 0 and two repeats raise it to 1 and 2, which all take
        // effect. A fourth contact makes it 3, which still adds to HitCount but applies nothing.
        if (hit->count > mostRepeatHits) continue;
        hit->wasExitHit = false;
        ApplyEffect(cast, *unit, projectile, buffs);
    }
}

auto BufenoSkill03::FindHit(const InGameObject& target) -> HitTargetInfo* {
    // The result points into hitTargets, so don't keep it across an insertion.
    const auto found = std::ranges::find_if(hitTargets, [&](const auto& hit) { return hit.target == &target; });
    return found == hitTargets.end() ? nullptr : &*found;
}

void BufenoSkill03::OnExitCollider(InGameObject& object) {
    // Units he leaves outside a dash change nothing, and neither do those he hasn't hit.
    if (State != SpellState::Dashing) return;
    if (HitTargetInfo* hit = FindHit(object)) hit->wasExitHit = true;
}

void BufenoSkill03::OnHitObstacle() {
    const BufenoChampion* hero = Bufeno();
    // The flag is set in OnSpellDashing and cleared in TakeBack, so a wall touched outside the
    // rush leaves the buff alone.
    if (hero && hero->IsInSkill3Action()) EndOwnBuff(vulnerableBuffAddId);
}

void BufenoSkill03::OnSpellStopDashing(DashMetaData& dash) {
    // The rush flag and animation are cleared first, so the base step already finds him out of the
    // rush.
    TakeBack();
    BufenoSkill::OnSpellStopDashing(dash);
    ShowCountdown(false, dashDuration);
}

void BufenoSkill03::Interrupt() {
    // TakeBack doesn't remove the buff, so an interrupted rush has to end it here.
    EndOwnBuff(vulnerableBuffAddId);
    BufenoSkill::Interrupt();
}

void BufenoSkill03::TakeBack() {
    // It also runs for a rush that was refused before the flag was set, so clearing must do no
    // harm then.
    BufenoSkill::TakeBack();
    if (BufenoChampion* hero = Bufeno()) hero->SetIsInSkill3Action(false);
    SetAnimationFlag(rushAnimation, false);
}

} // namespace game
