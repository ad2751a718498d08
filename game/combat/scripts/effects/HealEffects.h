#pragma once
#include "game/combat/scripts/effects/ABuffEffect.h"

namespace game {

/// Base of the effects that heal their carrier.
class AHealEffect : public ABuffEffect {
public:
    using ABuffEffect::ABuffEffect;
    BuffEffectType GetType() const override { return BuffEffectType::Heal; }

protected:
    /// Heals `flat` hit points and `percent` of the carrier's maximum.
    void Heal(float flat, float percent) const;
};

/// Heals between `Cookie1` and `Cookie2` percent at each trigger.
class RandomHpHealingEffect : public AHealEffect {
public:
    using AHealEffect::AHealEffect;
    void OnTrigger() override;
};

/// The same for a carrier that is hurt, and again with each further stack.
class HealingAdjustBuff : public RandomHpHealingEffect {
public:
    using RandomHpHealingEffect::RandomHpHealingEffect;
    BuffEffectType GetType() const override { return BuffEffectType::StatAdjust; }
    void OnTrigger() override;
    void OnSetStack() override;
    void OnEnd() override { triggered = false; }

private:
    bool triggered = false;
};

/// Spreads a heal over the ticks of its buff. The trigger itself heals one tick's worth more.
class QuickRegenBuffEffect : public AHealEffect {
public:
    static constexpr ScriptLabel labels[]{"flat_heal", "percent_heal"};

    explicit QuickRegenBuffEffect(const BuffEffectSetup& setup);
    void OnTrigger() override { Heal(flatHealPerTick, percentHealPerTick); }

private:
    float flatHealPerTick = 0;
    float percentHealPerTick = 0;
};

/// Heals `Cookie1` + `Cookie2` × the source's stat 0 + `Cookie3` × the carrier's maximum. Rows can't name it.
class HealBuffEffect : public AHealEffect {
public:
    using AHealEffect::AHealEffect;
    void OnTrigger() override;
};

} // namespace game
