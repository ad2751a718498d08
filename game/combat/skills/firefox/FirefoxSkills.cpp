#include "game/combat/skills/firefox/FirefoxSkills.h"

#include "engine/core/Log.h"
#include "engine/core/Loop.h"
#include "engine/core/Rotation.h"
#include "game/combat/core/projectiles/SpellProjectile.h"
#include "game/combat/core/records/CastInfo.h"
#include "game/combat/core/records/DashParameter.h"
#include "game/combat/core/units/AttackableUnit.h"

namespace game {
namespace {

std::array<int, 2> ReadHasteBuffs(const LabelledValues& values) {
    return {values.Whole("move_speed_buff_id"), values.Whole("attack_speed_buff_id")};
}

} // namespace

// ---- The dash

void FireFoxDash::LoadAdditionalData(const game::SpellData& row) {
    const LabelledValues values(row.AdditionalDatas);
    dashCreateProjectileDistance = values.Thousandths("distance_per_trail");
    vulnerableBuffAddId = values.Whole("vulnerable_buff_add_id");
}

void FireFoxDash::OnSpellCast() {
    Skill::OnSpellCast();
    GrantOwnBuff(vulnerableBuffAddId);
}

void FireFoxDash::OnSpellStartDashing(DashMetaData& dash) {
    Skill::OnSpellStartDashing(dash);
    lastCreateProjectileDistance = 0;
}

void FireFoxDash::OnSpellDashing(DashMetaData& dash) {
    Skill::OnSpellDashing(dash);
    if (dash.DashedDistance - lastCreateProjectileDistance < dashCreateProjectileDistance) return;
    lastCreateProjectileDistance = dash.DashedDistance;
    if (projectileData) engine::Start(CreateProjectileAsync(*projectileData, 0, 0));
}

void FireFoxDash::OnSpellProjectileTriggerHitStay(CollisionDetector& detector, SpellProjectile& projectile) {
    AttackableUnit* unit = UnitBehind(detector);
    if (unit && projectile.IsAlive()) ProjectileHitCharacter(*unit, projectile);
}

void FireFoxDash::Interrupt() {
    EndOwnBuff(vulnerableBuffAddId);
    Skill::Interrupt();
    engine::Log::Debug("interupt fox skill {}", engine::EnumName(State));
}

// ---- The burst

void FirefoxSkill2::LoadAdditionalData(const game::SpellData& row) {
    const LabelledValues values(row.AdditionalDatas);
    delayTimeStopMove = values.Whole("stop_delay_time");
    timeStopMove = values.Whole("stop_movement_cast_time");
    customBuffs = ReadHasteBuffs(values);
}

void FirefoxSkill2::SetOwner(AttackableUnit* owner) {
    if (Owner != owner) root.Release();
    Skill::SetOwner(owner);
}

void FirefoxSkill2::StartChannel() {
    Skill::StartChannel();
    engine::Start(Burst());
}

engine::Task<> FirefoxSkill2::Burst() {
    if (Has(SpellData.AOEApplyType, SpellAOEApplyType::OnStartCast)) {
        AttackableUnit* target = castInfo->Target.Get();
        const glm::quat facing = engine::Rotation::Facing(castInfo->CastDirection);
        PlayVfxs(AoeVfxIds, {.position = Owner->Position(), .rotation = facing, .attachTo = target});
        PlaySfx(SpellData.AoeSfxID, GetCastPosition(*castInfo), target);
    }

    co_await engine::Delay(SpellData.AnimationCastPoint);
    if (Owner && Has(SpellData.ApplyEffectType, ApplyEffectType::OnAOE)) {
        ApplyBuffs(customBuffs, Owner.Get(), Owner.Get());
        HitArea(GetCastPosition(*castInfo), GetCastDirection(*castInfo), castInfo, nullptr, ApplyEffectType::OnCast);
    }

    co_await engine::DelayMs(delayTimeStopMove);
    if (Owner) root.Add(*Owner, {&CharacterStatus::LockMovement});
    co_await engine::DelayMs(timeStopMove);
    root.Release();
}

void FirefoxSkill2::OnSpellCast() {
    TellScripts(&ISpellScript::OnSpellCast);
    PlayCastEffects();
    HitTarget(castInfo, castInfo->Target.Get(), nullptr, ApplyEffectType::OnCast);
    OnSpellPostCast();
}

// ---- The landing

void FirefoxSkill2_New::LoadAdditionalData(const game::SpellData& row) {
    customBuffs = ReadHasteBuffs(LabelledValues(row.AdditionalDatas));
}

void FirefoxSkill2_New::OnSpellPostCast() {
    Skill::OnSpellPostCast();
    ApplyBuffs(customBuffs, Owner.Get(), Owner.Get());
    ShowBuffDuration(customBuffs.front());
}

} // namespace game
