/*
 * Implements what the perks do when their moment comes: heal, buff the targets, strike back or
 * change a stat of the owner. SetAdditionData stores the cause of a moment and OnTrigger acts on
 * it, so they run in that order. Perks whose bonus varies keep the amount already given and pass
 * just the difference to AddToStat, which lets repeated firings adjust the bonus instead of piling
 * it up. One-time perks hold an isTriggered flag that nothing here resets.
 */
#include "game/combat/scripts/perks/Perks.h"

#include "engine/core/Random.h"
#include "game/combat/core/GameplayHelper.h"
#include "game/combat/core/spells/Spell.h"
#include "game/combat/core/stats/CharacterStats.h"
#include "game/combat/core/units/AttackableUnit.h"
#include "game/content/rows/NFTSpellPassiveData.h"
#include "game/core/GameHelper.h"

#include <algorithm>
#include <cmath>

namespace game {
namespace {

template <class Stat>
constexpr int IdOfStat(Stat stat) {
    return static_cast<int>(stat);
}

/// These stats are fractions themselves, so a percentage is added to them instead of multiplying them.
bool IsRateStat(int id) {
    using enum BaseStatDefinitions;
    using enum AdditionalStatDefinitions;
    constexpr int rates[]{IdOfStat(evade_rate),           IdOfStat(crit_rate),
                          IdOfStat(crit_dmg_rate),        IdOfStat(attack_spd),
                          IdOfStat(max_hp_percent_regen), IdOfStat(healing_modify)};
    return std::ranges::find(rates, id) != std::end(rates);
}

StatModifier PerkBonus(int stat, float fraction, bool isFlat) {
    return {.StatID = stat, .BaseBonus = isFlat ? fraction : 0, .PercentBaseBonus = isFlat ? 0 : fraction};
}

float FullStepsLost(float healthFraction, float step) {
    constexpr float slack = 1e-5f; // rounding must not cost a step: 80 % is two steps of 10 %
    return std::floor((1 - healthFraction) / step + slack);
}

} // namespace

// ---- Healing

void HealWhenAtk::OnTrigger() {
    // Taking the damage out clears it, so a second trigger without new data heals nothing. With V
    // at 10, 200 damage heals 20.
    if (const float dealt = std::exchange(damage, 0); dealt > 0) HealOwner(GetValueRarity() * percent * dealt);
}

void HealEachSecond::OnUpdate(float deltaTime) {
    timer += deltaTime;
    if (timer < GetYValueRarity()) return;
    // The interval starts over even if the owner is at full health, so a later wound waits for the
    // rest of it instead of being healed at once.
    timer = 0;
    if (HealthFraction() < 1) HealOwnerByFraction(GetValueRarity() * percent);
}

// ---- Buffs on those who are hit

void AddEffectToNormalAtk::SetAdditionData(const PerkCause& cause) {
    targets.assign(cause.targets.begin(), cause.targets.end());
}

void AddEffectToNormalAtk::OnTrigger() {
    if (targets.empty() || !engine::Random::Chance(Chance())) return;
    for (const auto& target : std::vector(targets)) { // a buff may cause a hit, which sets new targets
        GameplayHelper::TriggerTakeBuffAction(
            {.BuffID = BuffId(), .From = Owner, .Target = target, .OverrideDuration = GetValueRarity()});
    }
}

// ---- Bonuses for lost health

void IncreaseStatWhenDecreaseHP::OnTrigger() {
    const float steps = FullStepsLost(HealthFraction(), HpDecreaseValue());
    if (steps < 1) return;
    const float increase = GetValueRarity() * percent * steps;
    const int stat = IdOfStat(StatId());
    // Only the change since the last firing is added. With V at 5 and steps of 10 %, 80 % health
    // gives 0.10; at 60 % the bonus is 0.20, so 0.10 more is added; back at 90 % it is 0.05, so
    // -0.15 is added.
    AddToStat(PerkBonus(stat, increase - std::exchange(previousIncrease, increase), IsRateStat(stat)));
}

BaseStatDefinitions IncreaseStatAWhenDecreaseHP::StatId() const {
    return Data.stat;
}

void IncreaseStatByTakeDamage::OnTrigger() {
    constexpr float step = 0.05f;
    // Taken before this perk adds anything, since Data.stat may be the same stat and the bonus
    // would then feed on itself. It is taken even if no step is lost yet.
    if (originTotal < 0) originTotal = Owner->Stats().Total(BaseStatDefinitions::crit_dmg_rate);
    const float steps = FullStepsLost(HealthFraction(), step);
    if (steps < 1) return;
    // V at 10, two steps and a total of 1.5 give 0.1 * 2 * 1.5 = 0.3.
    const float increase = GetValueRarity() * percent * steps * originTotal;
    AddToStat({.StatID = IdOfStat(Data.stat), .BaseBonus = increase - std::exchange(previousIncrease, increase)});
}

void IncreaseStatLower30HP::OnTrigger() {
    constexpr float lowHealth = 0.3f;
    if (isTriggered || HealthFraction() > lowHealth) return;
    isTriggered = true;
    AddToStat(PerkBonus(IdOfStat(StatModifierID()), GetValueRarity() * percent, IsFlat()));
}

// ---- Defence

void DecreaseDebuffTime::OnTrigger() {
    if (std::exchange(isTriggered, true)) return;
    AddToStat(
        {.StatID = IdOfStat(AdditionalStatDefinitions::decrease_debuff_time), .BaseBonus = GetValueRarity() * percent});
}

void IncraseAvade::OnTrigger() {
    cTime = 0;
    // While the same bonus still runs, SetBonus adds a difference of 0, so a new firing extends
    // the time without stacking.
    SetBonus(GetValueRarity() * percent);
}

void IncraseAvade::OnUpdate(float deltaTime) {
    constexpr float duration = 30; // seconds
    if (bonus == 0) return;
    cTime += deltaTime;
    if (cTime >= duration) SetBonus(0);
}

void IncraseAvade::SetBonus(float value) {
    AddToStat({.StatID = IdOfStat(StatModifierID()), .BaseValue = value - std::exchange(bonus, value)});
}

void CounterAtk::SetAdditionData(const PerkCause& cause) {
    // A hit without an attacker keeps the earlier attacker and damage.
    if (!cause.unit) return;
    damageOwner = cause.unit;
    damageTake = cause.damage / 2;
}

void CounterAtk::OnTrigger() {
    if (!damageOwner || !engine::Random::Chance(GetValueRarity() * percent) || damageTake <= 0) return;
    GameplayHelper::TriggerTakeDamageAction({.Targets = {damageOwner}, .Damage = damageTake});
}

// ---- Perks that no id chooses

void FullAmmoWhenReload::OnTrigger() {
    // This Chance takes the percentage itself, while engine::Random::Chance above takes a
    // fraction.
    if (GameHelper::Chance(Data.sRarityValue) && Owner->NormalAttackSpell) Owner->NormalAttackSpell->FinishReload();
}

void IncreaseDefWhenTakeDamage::OnTrigger() {
    AddToStat({.StatID = IdOfStat(BaseStatDefinitions::def), .PercentBaseBonus = Data.sRarityValue * percent});
}

void IncreaseSpeedWhenReload::OnTrigger() {
    AddToStat({.StatID = IdOfStat(BaseStatDefinitions::move_spd), .PercentBaseBonus = Data.sRarityValue * percent});
}

void HealNFTPassive::OnTrigger() {
    HealOwnerByFraction(Data.sRarityValue * percent);
}

void HealWhenHpLower50::OnTrigger() {
    constexpr float lowHealth = 0.5f, healed = 0.3f;
    if (isTriggered || HealthFraction() > lowHealth) return;
    // Set before the roll, so a failed roll uses up the one chance as well.
    isTriggered = true;
    if (GameHelper::Chance(Data.sRarityValue)) HealOwnerByFraction(healed);
}

} // namespace game
