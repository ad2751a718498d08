#pragma once
// The kinds of buff effects. A buff's record lists its own, each with its class:
//
//     "effectCreator": [{"class": "DotEffectCreator", "percentDamageScale": 15, "trueDamage": true}]
#include "game/arena/entities/buffs/BuffEffect.h"
#include "game/arena/entities/components/CharacterStats.h"
#include "game/arena/entities/components/CharacterStatuses.h"

#include <string>
#include <vector>

namespace arena {

// Damage and healing

/// One hit when the buff is added. The target's defence is taken off.
class DamageEffectCreator : public ABuffEffectCreator {
public:
    float flatDamage = 0;
    float percentDamageScale = 0; // of the source's attack
    REFLECT(DamageEffectCreator, flatDamage, percentDamageScale)
    std::unique_ptr<IArenaBuffEffect> CreateEffect() const override;
};

/// A hit when the buff is added and at every tick, each with the stats of its moment.
class DamageOverTimeEffectCreator : public DamageEffectCreator {
public:
    REFLECT_DERIVED(DamageOverTimeEffectCreator, DamageEffectCreator)
    std::unique_ptr<IArenaBuffEffect> CreateEffect() const override;
    bool NeedsTicks() const override { return true; }
};

/// The same, times the buff's stacks.
class JackSkill3DotEffectCreator : public DamageEffectCreator {
public:
    REFLECT_DERIVED(JackSkill3DotEffectCreator, DamageEffectCreator)
    std::unique_ptr<IArenaBuffEffect> CreateEffect() const override;
    bool NeedsTicks() const override { return true; }
};

/// A hit when the buff is added, which every tick repeats unchanged.
class DotEffectCreator : public DamageEffectCreator {
public:
    bool trueDamage = false; // passes the defence
    REFLECT_DERIVED(DotEffectCreator, DamageEffectCreator, trueDamage)
    std::unique_ptr<IArenaBuffEffect> CreateEffect() const override;
    bool NeedsTicks() const override { return true; }
};

/// Takes a share of the target's maximum hit points at every tick, past its defence.
class DotHpPercentEffectCreator : public ABuffEffectCreator {
public:
    float percent = 0;
    REFLECT(DotHpPercentEffectCreator, percent)
    std::unique_ptr<IArenaBuffEffect> CreateEffect() const override;
    bool NeedsTicks() const override { return true; }
};

/// Heals when the buff is added and with every stack.
class HealEffectCreator : public ABuffEffectCreator {
public:
    float trueHeal = 0; // is not amplified
    float flatHeal = 0;
    float percentMaxHeal = 0;
    REFLECT(HealEffectCreator, trueHeal, flatHeal, percentMaxHeal)
    std::unique_ptr<IArenaBuffEffect> CreateEffect() const override;
};

/// Once the target has been hit and then left alone for a while, it heals at every tick until it is full.
class RegenBuffEffectCreator : public ABuffEffectCreator {
public:
    float hpPercent = 13;
    float delayTime = 3; // seconds
    REFLECT(RegenBuffEffectCreator, hpPercent, delayTime)
    std::unique_ptr<IArenaBuffEffect> CreateEffect() const override;
    bool NeedsTicks() const override { return true; }
};

// Modifiers

/// One set of modifiers for each stack.
class StatModifiersEffectCreator : public ABuffEffectCreator {
public:
    std::vector<CharacterStatModifier> statModifier;
    REFLECT(StatModifiersEffectCreator, statModifier)
    std::unique_ptr<IArenaBuffEffect> CreateEffect() const override;
};

/// One set of modifiers, however many stacks there are.
class StatusModifiersEffectCreator : public ABuffEffectCreator {
public:
    std::vector<CharacterStatusModifier> modifier;
    REFLECT(StatusModifiersEffectCreator, modifier)
    std::unique_ptr<IArenaBuffEffect> CreateEffect() const override;
};

/// Doubles the target's attack speed and cuts its reload time.
class LunaSkill1EffectCreator : public ABuffEffectCreator {
public:
    REFLECT(LunaSkill1EffectCreator)
    std::unique_ptr<IArenaBuffEffect> CreateEffect() const override;
};

// Crowd control. A target that is immune when the buff is added stays so for the whole buff.

class StunBuffEffectCreator : public ABuffEffectCreator {
public:
    REFLECT(StunBuffEffectCreator)
    std::unique_ptr<IArenaBuffEffect> CreateEffect() const override;
};

/// A stun that throws the model into the air.
class KnockInAirborneEffectCreator : public ABuffEffectCreator {
public:
    int duration = 0; // ms
    int height = 0;   // thousandths of a unit
    REFLECT(KnockInAirborneEffectCreator, duration, height)
    std::unique_ptr<IArenaBuffEffect> CreateEffect() const override;
};

/// Pushes the target along the vector of the request, and nowhere without one. It can't walk or turn meanwhile.
class KnockbackEffectCreator : public ABuffEffectCreator {
public:
    float knockbackForce = 0; // thousandths of a unit per second
    REFLECT(KnockbackEffectCreator, knockbackForce)
    std::unique_ptr<IArenaBuffEffect> CreateEffect() const override;
};

// Looks

class ActiveBurnVfxEffectCreator : public ABuffEffectCreator {
public:
    REFLECT(ActiveBurnVfxEffectCreator)
    std::unique_ptr<IArenaBuffEffect> CreateEffect() const override;
};

class ActiveFreezeVfxEffectCreator : public ABuffEffectCreator {
public:
    REFLECT(ActiveFreezeVfxEffectCreator)
    std::unique_ptr<IArenaBuffEffect> CreateEffect() const override;
};

/// Shows a visual effect on the target. Only one with `useNetwork` is hidden when the buff ends.
class VfxAttachEffectCreator : public ABuffEffectCreator {
public:
    std::string attachVfxId;
    REFLECT(VfxAttachEffectCreator, attachVfxId)
    std::unique_ptr<IArenaBuffEffect> CreateEffect() const override;
    void Check(RecordCheck& check) const override;
};

} // namespace arena
