#include "game/combat/scripts/effects/HealEffects.h"

#include "engine/core/Random.h"
#include "game/combat/core/GameplayHelper.h"
#include "game/combat/core/buffs/Buff.h"
#include "game/combat/core/stats/CharacterStats.h"
#include "game/combat/core/units/AttackableUnit.h"

namespace game {

void AHealEffect::Heal(float flat, float percent) const {
    if (!TargetUnit) return;
    float amount = flat + percent / 100 * TargetUnit->Stats().MaxHealthPoint();
    GameplayHelper::TriggerTakeHealAction({.From = FromUnit, .Target = TargetUnit, .Amount = amount});
}

void RandomHpHealingEffect::OnTrigger() {
    Heal(0, engine::Random::Range(BuffEffectData.Cookie1, BuffEffectData.Cookie2));
}

void HealingAdjustBuff::OnTrigger() {
    triggered = true;
    if (TargetUnit && TargetUnit->Stats().GetCurrentHealthPointPercent() < 1) RandomHpHealingEffect::OnTrigger();
}

void HealingAdjustBuff::OnSetStack() {
    if (StackCount > 0 && triggered) OnTrigger();
}

QuickRegenBuffEffect::QuickRegenBuffEffect(const BuffEffectSetup& setup) : AHealEffect(setup) {
    float flatHeal = Thousandths("flat_heal");
    float percentHeal = Thousandths("percent_heal");
    const BuffData& row = setup.buff.BuffData;
    int ticks = row.BuffTickTime > 0 ? row.BuffTime / row.BuffTickTime : 0;
    if (ticks < 1) return;
    flatHealPerTick = flatHeal / static_cast<float>(ticks);
    percentHealPerTick = percentHeal / static_cast<float>(ticks);
}

void HealBuffEffect::OnTrigger() {
    float sourceStat = FromUnit ? FromUnit->Stats().Total(0) : 0;
    Heal(BuffEffectData.Cookie1 + BuffEffectData.Cookie2 * sourceStat, BuffEffectData.Cookie3 * 100);
}

} // namespace game
