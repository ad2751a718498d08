#pragma once
#include "game/combat/scripts/effects/ABuffEffect.h"
#include "game/content/Stat.h"

#include <optional>

namespace game {

class CharacterStats;

/// Changes stat `Cookie1` by one stack's worth at each trigger, and at each further stack once it has triggered:
/// `Cookie2` flat, `Cookie3` percent, `Cookie4` base bonus, `Cookie5` percent of the base, `Cookie6` base value.
/// The end takes back one for each stack at most, so what ticks have added stays.
class StatAdjustBuff : public ABuffEffect {
public:
    static constexpr std::string_view firstCookieLinksTo = "StatDefinitionDatas";

    using ABuffEffect::ABuffEffect;
    BuffEffectType GetType() const override { return BuffEffectType::StatAdjust; }
    void OnSetStack() override;
    void OnTrigger() override;
    void OnEnd() override;

private:
    StatModifier WorthOf(int stacks) const;
    Stat* AdjustedStat() const;

    engine::Ref<AttackableUnit> adjusted = TargetUnit;
    int timesApplied = 0;
};

/// Makes bars and the HUD redraw after the effects before it have changed the carrier's stats.
class TriggerUpdateCharacterStatEffect : public RefreshEffect<ABuffEffect> {
public:
    using RefreshEffect::RefreshEffect;
    BuffEffectType GetType() const override { return BuffEffectType::StatAdjust; }

private:
    void Refresh() const override;
};

/// Overrides a trait of the carrier's projectiles: `Cookie1` above 0 switches it on, `Cookie2` is its limit. The end
/// restores what the carrier had when the buff was added.
class AProjectileOverrideBuff : public ABuffEffect {
public:
    BuffEffectType GetType() const override { return BuffEffectType::StatAdjust; }
    void OnAdd() override;
    void OnTrigger() override;
    void OnEnd() override { Override(previous, previousLimit); }

protected:
    AProjectileOverrideBuff(const BuffEffectSetup& setup, std::optional<bool> CharacterStats::* trait,
                            std::optional<int> CharacterStats::* limit)
        : ABuffEffect(setup), trait(trait), limit(limit) {}

private:
    void Override(std::optional<bool> isOn, std::optional<int> times) const;

    std::optional<bool> CharacterStats::* trait;
    std::optional<int> CharacterStats::* limit;
    std::optional<bool> previous;
    std::optional<int> previousLimit;
};

class BounceAdjustBuff : public AProjectileOverrideBuff {
public:
    explicit BounceAdjustBuff(const BuffEffectSetup& setup);
};

class PierceAdjustBuff : public AProjectileOverrideBuff {
public:
    explicit PierceAdjustBuff(const BuffEffectSetup& setup);
};

/// Counts up every `Cookie2` seconds to `Cookie3`; with `Cookie4` a trigger resets the count. Rows can't name it.
class StackBuffEffect : public ABuffEffect {
public:
    using ABuffEffect::ABuffEffect;
    BuffEffectType GetType() const override { return BuffEffectType::AddBuff; }
    void OnUpdate(float deltaTime) override;
    void OnTrigger() override;
    int CurrentStack() const { return currentStack; }

private:
    float currentTime = 0;
    int currentStack = 0;
};

} // namespace game
