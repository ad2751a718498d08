#include "game/combat/skills/arthur/ArthurSkills.h"

#include "engine/core/Loop.h"
#include "engine/core/Maths.h"
#include "game/combat/core/projectiles/SpellProjectile.h"
#include "game/combat/core/records/CastInfo.h"
#include "game/combat/core/records/DamageInfo.h"
#include "game/combat/core/spells/SpellActions.h"
#include "game/combat/core/stats/CharacterStats.h"
#include "game/combat/core/units/AuthurHero.h"
#include "game/core/GameHelper.h"
#include "game/presentation/controls/SpellGauges.h"
#include "game/presentation/indicators/ASpellVisualizer.h"

#include <algorithm>

namespace game {
namespace {

// Seconds of charging
constexpr float earliestShot = 0.4f;
constexpr float rampStart = 2;
constexpr float fullCharge = 5;

// Factors of the shot's damage
constexpr float weakestShot = 0.5f;
constexpr float chargeGain = 2.1f;
constexpr float lossPerHit = 0.2f;
constexpr int mostLosses = 2;

constexpr StatModifier chargingSlow{.StatID = static_cast<int>(BaseStatDefinitions::move_spd),
                                    .PercentBaseBonus = -0.6f};

constexpr std::uint8_t ownSlot = 1, blinkSlot = 3;
constexpr float hastePerHit = 5; // seconds off the blink's cooldown
constexpr float hastePerKill = 10;

} // namespace

// ---- The cane

AuthurHero* CaneSkill::Hero() const {
    return dynamic_cast<AuthurHero*>(Owner.Get());
}

void CaneSkill::ShowCane(bool isShown) const {
    if (Hero()) ShowPart("Sword", isShown);
}

void CaneSkill::RestoreCane() const {
    if (AuthurHero* hero = Hero()) ShowCane(hero->IsUseCaneWeapon());
}

void CaneSkill::TakeBack() {
    Skill::TakeBack();
    RestoreCane();
}

// ---- The charged shot

void ArthurSkill1::AddListeners() {
    Listen(EventID::CharacterDie, &ArthurSkill1::OnCharacterDie);
    Listen(EventID::TakeDamageEvent, &ArthurSkill1::OnCharacterTakeDamage);
}

void ArthurSkill1::ResetTimer() {
    CaneSkill::ResetTimer();
    timeCast = -1;
}

void ArthurSkill1::StartCast() {
    SetCharging(true);
    ShowCane(true);
    hitCount = 0;
    decreaseCooldownDie = true;
    CaneSkill::StartCast();
    castInfo->CastDirection = Owner->FaceDirection();
}

void ArthurSkill1::SetCharging(bool isOn) {
    if (std::exchange(isCharging, isOn) == isOn || !Owner) return;
    if (!isOn && timeCast < 0) ShowAim(false); // it was broken off
    if (AuthurHero* hero = Hero()) hero->IsInSkill1 = isOn;
    Stat* speed = Owner->Stats().GetBaseStatByID(chargingSlow.StatID);
    if (speed) isOn ? speed->ApplyStatModifier(chargingSlow) : speed->RemoveStatModifier(chargingSlow);
}

void ArthurSkill1::PostCharge(float seconds) {
    APIEventManager::Dispatcher().PostEvent(
        EventID::OnUISpellCharge, OnUISpellChargeParam{.cur = seconds, .max = fullCharge, .spell = shared_from_this()});
}

void ArthurSkill1::CastingUpdate(float deltaTime) {
    if (interrupted) return;
    CurrentCastTime += deltaTime;
    PostCharge(CurrentCastTime);

    const bool isReleased = Hero() && Hero()->IsUp;
    if (!casted) ShowAim(true);
    if (!casted && CurrentCastTime >= (isReleased ? earliestShot : fullCharge)) Shoot();
    if (Owner && timeCast >= 0 && CurrentCastTime >= timeCast + SpellData.AnimationCastCancelPoint) {
        FinishCast();
        CurrentCastTime = 0;
    }
}

void ArthurSkill1::ShowAim(bool isShown) const {
    ASpellVisualizer* aimMarks = Owner->SpellVisualizer();
    if (!aimMarks) return;
    if (!isShown) return aimMarks->DisableVisualizer();
    const glm::vec3 ahead = Owner->FaceDirection();
    aimMarks->VisualizeSpell(ownSlot, {ahead.x, ahead.z});
}

void ArthurSkill1::Shoot() {
    castDamage = castInfo->Damage;
    timeCast = CurrentCastTime;
    OnSpellCast();
    if (!Owner) return;
    ShowAim(false);
    Owner->PlayAnimation("end_skill_1", SpellData.FinishCastAnimationSpeed);
}

void ArthurSkill1::UpdateRangeIndicator(float deltaTime) {
    const auto& telegraphs = SpellData.RangeIndicatorConfig;
    if (telegraphs.empty()) return;
    if (SpellData.IsIndicatorRotate) {
        APIEventManager::Dispatcher().PostEvent(EventID::TriggerUpdateSpellIndicator, shared_from_this());
    }
    if (activatedSpellIndicator >= std::ssize(telegraphs)) return;

    CurrentActiveTime += deltaTime;
    const bool isDue = CurrentActiveTime >= telegraphs[activatedSpellIndicator].StartTime;
    if (isDue && Hero() && Hero()->IsInSkill1) ShowRangeIndicator(telegraphs[activatedSpellIndicator++]);
}

Spell::ProjectileTask ArthurSkill1::CreateProjectileAsync(ProjectileData row, float recoil, int ricochets) {
    if (!Owner || Owner->IsDead()) co_return nullptr;
    // The aim was held after the cast began, so only the owner's facing knows it.
    const glm::vec3 direction = engine::Normalized(Owner->FaceDirection());
    ProjectileLaunch launch{.row = std::move(row),
                            .position = GetMuzzlePosition(direction),
                            .direction = direction,
                            .yaw = GameHelper::Angle(direction) + recoil,
                            .ricochets = ricochets};
    co_return co_await SpawnProjectile(std::move(launch));
}

void ArthurSkill1::ApplyDamageEffect(SpellActionParameter& hit, Ids) {
    const float charge = std::clamp((timeCast - rampStart) / (fullCharge - rampStart), 0.0f, 1.0f);
    const bool hasLaunched = spellProjectile || spellProjectile.IsGone();
    const float loss = hasLaunched ? lossPerHit * static_cast<float>(std::min(hitCount, mostLosses)) : 0;
    hit.CastInfo->Damage = (weakestShot + chargeGain * charge - loss) * castDamage;
    CaneSkill::ApplyDamageEffect(hit);
    ++hitCount;
}

void ArthurSkill1::OnCharacterTakeDamage(const DamageInfo& hit) {
    if (hit.SpellSource.get() == this) HastenBlink(hastePerHit);
}

void ArthurSkill1::OnCharacterDie(const CharacterDieParameters& death) {
    if (!std::exchange(decreaseCooldownDie, false)) return;
    if (death.Victim != Owner && death.CauseSpell.get() == this) HastenBlink(hastePerKill);
}

void ArthurSkill1::HastenBlink(float seconds) const {
    const auto blink = Owner ? Owner->GetSpellBySlot(blinkSlot) : nullptr;
    if (blink && blink->State == SpellState::Cooldown) blink->SetCurrentCooldown(blink->CurrentCooldown - seconds);
}

void ArthurSkill1::FinishCast() {
    TakeBack();
    CaneSkill::FinishCast();
}

void ArthurSkill1::TakeBack() {
    CaneSkill::TakeBack();
    SetCharging(false);
    if (AuthurHero* hero = Hero()) hero->IsUp = false;
    PostCharge(0);
}

// ---- The plain cast

void ArthurSkill2::StartCast() {
    ShowCane(false);
    CaneSkill::StartCast();
}

void ArthurSkill2::FinishCast() {
    RestoreCane();
    CaneSkill::FinishCast();
}

// ---- The blink

void ArthurSkill3::LoadAdditionalData(const game::SpellData& row) {
    timeAnimAppear = LabelledValues(row.AdditionalDatas).Whole("timeAnimAppear");
}

void ArthurSkill3::StartCast() {
    ShowCane(true);
    CaneSkill::StartCast();
}

void ArthurSkill3::OnSpellPreCast() {
    CaneSkill::OnSpellPreCast();
    recovery.Restart();
    SetBlinking(true);
    blinkPosition = FindLandingPlace();
    Owner->PlayAnimation("start_skill_3");
}

void ArthurSkill3::OnSpellPostCast() {
    CaneSkill::OnSpellPostCast();
    if (!Owner) return;
    Owner->SetPosition(blinkPosition);
    Owner->PlayAnimation("end_skill_3");
    engine::Start(Recover(recovery.Token()));
}

engine::Task<> ArthurSkill3::Recover(engine::CancelToken token) {
    co_await engine::DelayMs(timeAnimAppear, engine::TimeKind::Scaled, token);
    SetBlinking(false);
    PlayPartParticles("Wrist_R");
}

void ArthurSkill3::SetBlinking(bool isOn) {
    if (std::exchange(isBlinking, isOn) == isOn || !Owner) return;
    SetUntouchable(isOn);
    LockOtherSpells(isOn);
}

void ArthurSkill3::FinishCast() {
    CaneSkill::FinishCast();
    RestoreCane();
}

void ArthurSkill3::TakeBack() {
    CaneSkill::TakeBack();
    recovery.Restart();
    SetBlinking(false);
}

} // namespace game
