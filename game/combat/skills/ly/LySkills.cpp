#include "game/combat/skills/ly/LySkills.h"

#include "engine/core/Loop.h"
#include "game/combat/core/buffs/CharacterBuffs.h"
#include "game/combat/core/projectiles/SpellProjectile.h"
#include "game/combat/core/records/CastInfo.h"
#include "game/combat/core/records/DamageInfo.h"
#include "game/combat/core/stats/CharacterStats.h"
#include "game/combat/core/units/AttackableUnit.h"
#include "game/combat/scripts/effects/LySkill3SpellScript.h"
#include "game/combat/scripts/projectiles/StraightFlights.h"
#include "game/content/ContentManager.h"
#include "game/content/rows/BuffAddData.h"
#include "game/core/events/APIEventManager.h"
#include "game/presentation/effects/VfxHandler.h"
#include "game/presentation/effects/VfxManager.h"

namespace game {
namespace {

constexpr std::string_view throwingHand = "WeaponHolder_R";
constexpr double reachingShare = 0.8; // of the way out, after which she reaches for the blade
constexpr double caughtShare = 0.4;   // of the time back
constexpr float buffExtension = 1;    // seconds

} // namespace

void LastingSkill::SetOwner(AttackableUnit* owner) {
    if (Owner && Owner != owner) EndEffect();
    Skill::SetOwner(owner);
}

void LastingSkill::FinishCast() {
    isEffectOn ? FinishCastAndStayBusy() : Skill::FinishCast();
}

void LastingSkill::EndEffect() {
    if (!std::exchange(isEffectOn, false)) return;
    UndoEffect();
    if (State == SpellState::Casting) ReleaseCastLocks();
    CoolDownOrReload();
}

// ---- The boomerang

void LySkill1::LoadAdditionalData(const game::SpellData& row) {
    const LabelledValues values(row.AdditionalDatas);
    timeThrough = values.Thousandths("time_through");
    timeBack = values.Thousandths("time_back");
    if (projectileData) projectileData->LifeTime = timeThrough + timeBack;
}

engine::Task<> LySkill1::LaunchProjectiles() {
    TellScripts(&ISpellScript::LaunchProjectiles);
    if (!projectileData) co_return;

    // The cast may finish while the model loads, and must know by then whether to wait for the blade.
    if (projectileData->ProjectileScript == "ThrowBackProjectile") BeginEffect();
    CurProjectTile = co_await CreateProjectileAsync(*projectileData, 0, 0);
    ApplyVfxForProjectile(CurProjectTile.Get(), ProjectileVfxIds);
    if (IsEffectOn() && BladeFlight()) co_await FlyOutAndBack();
    EndEffect();
}

engine::Task<> LySkill1::FlyOutAndBack() {
    ShowPart(throwingHand, false);
    LockOtherSpells(true);
    BladeFlight()->SetThrow();
    co_await engine::Delay(timeThrough * reachingShare);
    if (Owner && !Owner->IsDead()) Owner->PlayAnimation("skill_01_end");
    co_await engine::Delay(timeThrough * (1 - reachingShare));
    if (ThrowBackProjectile* flight = BladeFlight()) flight->SetBack();
    co_await engine::Delay(timeBack * caughtShare);
}

ThrowBackProjectile* LySkill1::BladeFlight() const {
    return CurProjectTile ? dynamic_cast<ThrowBackProjectile*>(CurProjectTile->ProjectileScript()) : nullptr;
}

void LySkill1::UndoEffect() {
    LockOtherSpells(false);
    Dismiss(std::exchange(CurProjectTile, nullptr).Get());
    ShowPart(throwingHand, true);
}

void LySkill1::ProjectileHitCharacter(AttackableUnit& unit, SpellProjectile& projectile) {
    if (!CanHit(unit, projectile)) return;
    projectile.CollidedObjects.emplace_back(&unit);
    const auto cast = projectile.CastInfo;
    PlayProjectileHitCharacterVfxs(unit, projectile);
    PlaySfx(SpellData.ProjectileHitSfxID, projectile.Position(), &projectile);
    HitTarget(cast, &unit, &projectile, ApplyEffectType::OnProjectileHit);
}

// ---- The armour

void LySkill2::LoadAdditionalData(const game::SpellData& row) {
    vfxId = LabelledValues(row.AdditionalDatas).Whole("vfx_id");
}

void LySkill2::Construct(AttackableUnit* owner, const game::SpellData& row, BaseEquipment* equipment) {
    LastingSkill::Construct(owner, row, equipment);
    APIEventManager::Dispatcher().RegisterListener(EventID::TakeDamageEvent, this, &LySkill2::OnTakeDamage);
}

void LySkill2::OnSpellCast() {
    LastingSkill::OnSpellCast();
    if (!Owner) return;
    BeginEffect();
    ++armorNumber;
    engine::Start(ShowArmor(armorNumber));
    // What is left of an armour that outlasted its cooldown goes with this one.
    HpIncrease += static_cast<int>(Owner->Stats().AddHpVirtualByPercent(armorShare));
    ShowCountdown(true, timeArmor);
    engine::Start(RunOut(armorNumber));
}

engine::Task<> LySkill2::ShowArmor(int number) {
    HideArmor();
    const auto shown = co_await VfxManager::Instance().VisualizeAVfx(
        vfxId, GetCastPosition(*castInfo), glm::identity<glm::quat>(), Owner.Get(), nullptr, Owner.Get());
    if (IsWearing(number)) {
        vfx = shown;
    } else if (shown) {
        shown->StopVisualize();
    }
}

void LySkill2::HideArmor() {
    if (const auto shown = std::exchange(vfx, nullptr)) shown->StopVisualize();
}

engine::Task<> LySkill2::RunOut(int number) {
    co_await engine::Delay(timeArmor);
    if (!IsWearing(number)) co_return;
    if (HpIncrease > 0) {
        Owner->TakeDamage({.FromUnit = Owner,
                           .TargetUnit = Owner,
                           .SpellSource = shared_from_this(),
                           .PhysicDamage = static_cast<float>(HpIncrease)});
    }
    EndEffect();
}

void LySkill2::OnTakeDamage(const DamageInfo& hit) {
    // A hit that doesn't land leaves the virtual health alone. Counted here, it would leave that much behind for good.
    if (!IsEffectOn() || hit.TargetUnit != Owner || hit.IsMissed || hit.IsBlocked) return;
    HpIncrease -= static_cast<int>(hit.MagicDamage + hit.PhysicDamage);
    if (HpIncrease < 1) EndEffect();
}

void LySkill2::UndoEffect() {
    HpIncrease = 0;
    ShowCountdown(false, timeArmor);
    HideArmor();
}

void LySkill2::Interrupt() {
    LastingSkill::Interrupt();
    ShowCountdown(false, timeArmor);
}

// ---- The empowered attack

void LySkill3::LoadAdditionalData(const game::SpellData& row) {
    const LabelledValues values(row.AdditionalDatas);
    normalImpactVfx = values.Whole("impact_vfx_normal_id");
    buffImpactVfx = values.Whole("impact_vfx_buff_id");
}

void LySkill3::Construct(AttackableUnit* owner, const game::SpellData& row, BaseEquipment* equipment) {
    LastingSkill::Construct(owner, row, equipment);
    APIEventManager::Dispatcher().RegisterListener(EventID::CharacterDie, this, &LySkill3::OnCharacterDie);
    lySkill3SpellScript = std::make_shared<LySkill3SpellScript>(*this, idProjectile);
}

const BuffAddData* LySkill3::OwnGrant() const {
    if (CastBuffIds.empty()) return nullptr;
    const BuffAddData* grant = ContentManager::Instance()->GetSpellBuffAddData(CastBuffIds.front());
    return grant && grant->BuffAddType != SpellBuffAddType::Target ? grant : nullptr;
}

std::shared_ptr<Buff> LySkill3::GetBuff() const {
    const BuffAddData* grant = OwnGrant();
    const CharacterBuffs* buffs = Owner ? Owner->CharacterBuff() : nullptr;
    const auto buff = grant && buffs ? buffs->GetBuffWithID(grant->BuffID) : nullptr;
    return buff && !buff->BuffData.EffectsID.empty() ? buff : nullptr;
}

void LySkill3::OnSpellCast() {
    HitStack.SetActive(false);
    LastingSkill::OnSpellCast();
}

void LySkill3::OnSpellPostCast() {
    LastingSkill::OnSpellPostCast();
    if (!Owner) return;
    BeginEffect();
    untilGrant = OwnGrant() ? OwnGrant()->Delay : 0;
    if (empoweredAttack || !Owner->NormalAttackSpell) return;

    empoweredAttack = Owner->NormalAttackSpell.get();
    lySkill3SpellScript->SetNormalSpell(*empoweredAttack);
    empoweredAttack->AddScript(lySkill3SpellScript);
    empoweredAttack->HitVfxIds = {buffImpactVfx};
}

void LySkill3::OnUpdate(float deltaTime) {
    LastingSkill::OnUpdate(deltaTime);
    if (!IsEffectOn()) return;

    const auto buff = GetBuff();
    if (!buff || buff->IsEnded()) {
        if (untilGrant < 0) EndEffect();
        untilGrant -= deltaTime;
    } else if (!std::exchange(hasFoundBuff, true)) {
        buff->UpdateDuration(buffExtension); // only the first cast gets it
    } else if (buff->Duration <= buff->TimeElapsed) {
        EndEffect();
    }
}

void LySkill3::UndoEffect() {
    HitStack.SetActive(true);
    const auto attack = std::exchange(empoweredAttack, nullptr);
    if (!attack) return;
    attack->RemoveScript(*lySkill3SpellScript);
    attack->HitVfxIds = {normalImpactVfx};
}

void LySkill3::OnCharacterDie(const CharacterDieParameters& death) {
    if (State != SpellState::Unknown || !death.Victim || death.Victim == Owner) return;
    const auto buff = GetBuff();
    if (buff && buff->Duration < maxDuration) buff->UpdateDuration(buffExtension);
}

} // namespace game
