#include "game/combat/scripts/effects/StatEffects.h"

#include "engine/core/Log.h"
#include "game/combat/core/stats/CharacterStats.h"
#include "game/combat/core/units/AttackableUnit.h"
#include "game/content/rows/StatDefinition.h"

#include <algorithm>

using namespace engine;

namespace game {

StatModifier StatAdjustBuff::WorthOf(int stacks) const {
    const auto& row = BuffEffectData;
    auto times = static_cast<float>(stacks);
    return {.StatID = Truncated(row.Cookie1),
            .BaseValue = row.Cookie6 * times,
            .BaseBonus = row.Cookie4 * times,
            .PercentBaseBonus = row.Cookie5 / 100 * times,
            .FlatBonus = row.Cookie2 * times,
            .PercentBonus = row.Cookie3 / 100 * times};
}

Stat* StatAdjustBuff::AdjustedStat() const {
    return adjusted ? adjusted->Stats().GetBaseStatByID(Truncated(BuffEffectData.Cookie1)) : nullptr;
}

void StatAdjustBuff::OnSetStack() {
    if (StackCount >= 1 && timesApplied > 0) OnTrigger();
}

void StatAdjustBuff::OnTrigger() {
    if (timesApplied == 0) adjusted = TargetUnit;
    Stat* stat = AdjustedStat();
    if (!stat) return;
    stat->ApplyStatModifier(WorthOf(1));
    ++timesApplied;
    Log::Debug("Trigger Adjust stat {}, value = {}", stat->StatData().CodeName, stat->Total());
}

void StatAdjustBuff::OnEnd() {
    // An event can trigger an ended buff, which has no stacks then; what that applied goes too.
    int times = std::min(std::exchange(timesApplied, 0), std::max(StackCount, 1));
    if (Stat* stat = AdjustedStat()) stat->RemoveStatModifier(WorthOf(times));
}

void TriggerUpdateCharacterStatEffect::Refresh() const {
    if (TargetUnit) TargetUnit->Stats().PostHpChange();
}

void AProjectileOverrideBuff::OnAdd() {
    if (!TargetUnit) return;
    previous = TargetUnit->Stats().*trait;
    previousLimit = TargetUnit->Stats().*limit;
}

void AProjectileOverrideBuff::OnTrigger() {
    Override(Truncated(BuffEffectData.Cookie1) > 0, Truncated(BuffEffectData.Cookie2));
}

void AProjectileOverrideBuff::Override(std::optional<bool> isOn, std::optional<int> times) const {
    if (!TargetUnit) return;
    TargetUnit->Stats().*trait = isOn;
    TargetUnit->Stats().*limit = times;
}

BounceAdjustBuff::BounceAdjustBuff(const BuffEffectSetup& setup)
    : AProjectileOverrideBuff(setup, &CharacterStats::overrideBounce, &CharacterStats::overrideBounceLimit) {}

PierceAdjustBuff::PierceAdjustBuff(const BuffEffectSetup& setup)
    : AProjectileOverrideBuff(setup, &CharacterStats::overridePierce, &CharacterStats::overridePierceLimit) {}

void StackBuffEffect::OnUpdate(float deltaTime) {
    ABuffEffect::OnUpdate(deltaTime);
    if (currentStack >= Truncated(BuffEffectData.Cookie3)) return;
    currentTime += deltaTime;
    if (currentTime < BuffEffectData.Cookie2) return;
    currentTime = 0;
    ++currentStack;
    Log::Debug("stack a buff");
}

void StackBuffEffect::OnTrigger() {
    if (BuffEffectData.Cookie4 == 0) return;
    currentTime = 0;
    currentStack = 0;
    Log::Debug("Reset buff");
}

} // namespace game
