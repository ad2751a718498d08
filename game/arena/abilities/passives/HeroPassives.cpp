/*
 * Turns a hero's passive into listeners on its owner's events. One family follows damage and
 * healing and keeps a stat modifier up to date; the other follows the hits of the normal attack
 * and answers with heals or buffs. `HealingFactor` uses neither and counts time in `Refresh`.
 * Hooks are set as soon as the owner is known, before the record and the level, so hooking must
 * not read either; the handlers read them later.
 */
#include "game/arena/abilities/passives/HeroPassives.h"

#include "game/arena/abilities/framework/ActiveSpell.h"
#include "game/arena/core/Milliseconds.h"
#include "game/arena/entities/ArenaHero.h"
#include "game/core/MathHelper.h"

namespace arena {

void HeroPassiveSpell::SetSpellOwner(ArenaCharacter* character) {
    BaseArenaPassiveSpell::SetSpellOwner(character);
    // The base call comes first because the hooks are added to `spellOwner`.
    if (IsServer() && spellOwner) HookOwner();
}

void HeroPassiveSpell::DoSetSpellOwner(engine::Ref<ArenaCharacter> character) {
    BaseArenaPassiveSpell::DoSetSpellOwner(character);
    heroOwner = dynamic_cast<ArenaHero*>(spellOwner.Get());
}

void HeroPassiveSpell::LoadSpellData(const ScriptableBaseSpellData& data) {
    BaseArenaPassiveSpell::LoadSpellData(data);
    ChangeState(BaseSpellState::Idle);
}

// Hit points

void HpPassiveSpell::HookOwner() {
    // Damage and healing share one handler, which ignores the amount and reads the owner's present
    // hit points instead.
    spellOwner->onUnitTakeDamage.Add(this, &HpPassiveSpell::OnCharacterHpChange);
    spellOwner->onUnitTakeHeal.Add(this, &HpPassiveSpell::OnCharacterHpChange);
    spellOwner->onUnitDie.Add(this, &HpPassiveSpell::OnCharacterDie);
}

void HpPassiveSpell::OnCharacterDie(ArenaEntity*, ArenaEntity*) {
    // After death no later heal or damage can change the modifier.
    spellOwner->onUnitTakeDamage.RemoveAllOf(this);
    spellOwner->onUnitTakeHeal.RemoveAllOf(this);
    spellOwner->onUnitDie.RemoveAllOf(this);
}

void LostHpPassiveSpell::OnHpChange() {
    // The old modifier comes off while it still holds the values it was added with. Changing it
    // first, or only adding, could leave earlier bonuses on the owner.
    spellOwner->RemoveStatModifier(modifier);
    UpdateModifier();
    spellOwner->AddStatModifier(modifier);
}

float LostHpPassiveSpell::StepsLost(float hpPercentStep) const {
    const float maxHp = spellOwner->GetMaxHp();
    // Only whole steps count: with 730 of 1000 hit points and a step of 10, 27 percent is lost,
    // which is 2.7 steps and gives 2. Healing lowers the count again. The step must not be 0.
    return static_cast<float>(Truncate((maxHp - spellOwner->GetCurrentHp()) / maxHp * 100 / hpPercentStep));
}

void BattleFrenzy::UpdateModifier() {
    const auto& data = DataAs<NftPassiveBattleFrenzyData>();
    // Two steps at level 1 with bonuses of 5, 6, 7 and 8 give 2 * 6 = 12 percent. Levels index the
    // list from 0.
    modifier.percentBonus = StepsLost(data.hpPercentStep) * OfLevel(data.attackPercentBonuses);
}

void DeadlyPrecision::UpdateModifier() {
    const auto& data = DataAs<NftPassiveDeadlyPrecisionData>();
    modifier.flatBonus = StepsLost(data.hpPercentStep) * OfLevel(data.critRateBonuses);
}

void RagingSpirit::UpdateModifier() {
    const auto& data = DataAs<NftPassiveRagingSpiritData>();
    // Added flat, not as a percentage: 23 percent lost in steps of 5 makes 4 steps, and at 0.2
    // each that is 0.8.
    modifier.flatBonus = StepsLost(data.hpPercentStep) * OfLevel(data.critDamageRateBonuses);
}

void LowHpPassiveSpell::OnHpChange() {
    const bool isLow = spellOwner->GetCurrentHp() / spellOwner->GetMaxHp() * 100 <= HpPercentThreshold();
    // Acts only when the threshold is crossed. Without this, each further wound below it would add
    // the modifier again.
    if (isLow == isActivating) return;
    isActivating = isLow;
    if (isLow) return spellOwner->AddStatModifier(modifier);
    spellOwner->RemoveStatModifier(modifier);
}

void Berserker::SetLevel(int newLevel) {
    LowHpPassiveSpell::SetLevel(newLevel);
    // The amount depends on the level alone, so it is worked out here once and not at each change
    // of hit points. The record must be loaded by now.
    modifier.percentBonus = OfLevel(DataAs<NftPassiveBerserkerData>().attackDamage);
}

void EscapeArtist::SetLevel(int newLevel) {
    LowHpPassiveSpell::SetLevel(newLevel);
    modifier.percentBonus = OfLevel(DataAs<NftPassiveEscapeArtistData>().speedPercentBonuses);
}

void FinalFocus::SetLevel(int newLevel) {
    LowHpPassiveSpell::SetLevel(newLevel);
    modifier.flatBonus = OfLevel(DataAs<NftPassiveFinalFocusData>().critRateBonuses);
}

void HealingFactor::SetLevel(int newLevel) {
    HeroPassiveSpell::SetLevel(newLevel);
    // Starts with a full wait, so the first heal doesn't come at once.
    currentCooldown = OfLevel(Data().times);
}

void HealingFactor::Refresh(float delta) {
    // Death and full health pause the countdown without resetting it, so a new wound resumes the
    // wait where it stopped.
    if (!spellOwner || spellOwner->IsDead() || spellOwner->GetCurrentHp() == spellOwner->GetMaxHp()) return;
    currentCooldown = CountDown(currentCooldown, delta);
    if (currentCooldown != 0) return;
    currentCooldown = OfLevel(Data().times);
    // With 2000 maximum hit points and a regeneration of 5, each heal asks for 100.
    spellOwner->TakeHeal(spellOwner.Get(), spellOwner->GetMaxHp() * Data().regeneration / 100);
}

// Hits

void OnHitPassiveSpell::HookOwner() {
    // The owner must have its normal attack before it is given to this passive: the attack is
    // looked up once here, and without one no hit is ever heard.
    BaseArenaNormalAttackSpell* attack = OwnerAttack();
    if (!attack) return;
    attack->onSingleGiveDamage.Add(this, &OnHitPassiveSpell::OnSingleGiveDamage);
    attack->onMultiGiveDamage.Add(this, &OnHitPassiveSpell::OnMultiGiveDamage);
}

BaseArenaNormalAttackSpell* OnHitPassiveSpell::OwnerAttack() const {
    return dynamic_cast<BaseArenaNormalAttackSpell*>(spellOwner->GetNormalAttackSpell());
}

bool OnHitPassiveSpell::ValidateHit(const TakeDamageData& hit) {
    // The null test must come before the tag is read.
    return !hit.isMissed && hit.target && hit.target->Tag() == EntityTag::Unit;
}

void LifeStealer::OnSingleGiveDamage(const TakeDamageData& hit) {
    if (ValidateHit(hit)) ApplyHeal(hit.damage);
}

void LifeStealer::OnMultiGiveDamage(const Hits& hits) {
    float damage = 0;
    for (const auto& hit : hits) {
        if (hit && ValidateHit(*hit)) damage += hit->damage;
    }
    // One heal for the sum: valid hits of 100 and 60 at 17 percent ask for 27.2 once, not for 17
    // and 10.2 apart.
    ApplyHeal(damage);
}

void LifeStealer::ApplyHeal(float damage) const {
    if (spellOwner->IsDead()) return; // bullets outlive their shooter
    const float amount = OfLevel(DataAs<NftPassiveLifeStealerData>().lifeSteals) * damage / 100;
    RaiseTakeHealEvent({.from = spellOwner, .target = spellOwner, .healAmount = amount});
}

void InflictingPassiveSpell::OnSingleGiveDamage(const TakeDamageData& hit) {
    // Later pellets of the same shot stop here, before the draw. Otherwise a shot with many
    // pellets would get many chances at one target.
    if (!ValidateHit(hit) || hit.isSameShot) return;
    const auto [chance, buffId, duration] = GetInfliction();
    if (game::MathHelper::Chance(chance))
        RaiseTakeBuffEvent({.from = spellOwner, .target = hit.target, .buffId = buffId, .overrideDuration = duration});
}

void InflictingPassiveSpell::OnMultiGiveDamage(const Hits& hits) {
    for (const auto& hit : hits) {
        // Goes through the single-hit path, so each target of a swing has its own draw.
        if (hit) OnSingleGiveDamage(*hit);
    }
}

auto BurningStrike::GetInfliction() const -> Infliction {
    const auto& data = DataAs<NftPassiveBurningStrikeData>();
    return {data.chanceOfInfliction, data.burnBuffId, OfLevel(data.effectDurations)};
}

auto HeavyBlow::GetInfliction() const -> Infliction {
    const auto& data = DataAs<NftPassiveHeavyBlowData>();
    return {data.chanceOfInfliction, data.stunBuffId, OfLevel(data.effectDurations)};
}

auto SnapFreeze::GetInfliction() const -> Infliction {
    const auto& data = DataAs<NftPassiveSnapFreezeData>();
    return {data.chanceOfInfliction, data.freezeBuffId, OfLevel(data.effectDurations)};
}

auto ToxicTouch::GetInfliction() const -> Infliction {
    const auto& data = DataAs<NftPassiveToxicTouchData>();
    return {data.chanceOfInfliction, data.toxicBuffId, OfLevel(data.effectDurations)};
}

void HeavyBlow::HookOwner() {
    InflictingPassiveSpell::HookOwner();
    spellOwner->onUnitDie.Add(this, &HeavyBlow::OnCharacterDie);
}

void HeavyBlow::OnCharacterDie(ArenaEntity*, ArenaEntity*) {
    // Removed before the early return, so that it goes even when the owner has no normal attack.
    spellOwner->onUnitDie.RemoveAllOf(this);
    BaseArenaNormalAttackSpell* attack = OwnerAttack();
    if (!attack) return;
    attack->onSingleGiveDamage.RemoveAllOf(this);
    attack->onMultiGiveDamage.RemoveAllOf(this);
}

} // namespace arena
