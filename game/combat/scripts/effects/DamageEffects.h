#pragma once
#include "game/combat/core/records/DamageInfo.h"
#include "game/combat/scripts/effects/ABuffEffect.h"

#include <optional>

namespace game {

/// Base of the effects that deal damage which is never critical and never misses.
class ADamageEffect : public ABuffEffect {
public:
    explicit ADamageEffect(const BuffEffectSetup& setup);
    BuffEffectType GetType() const override { return BuffEffectType::Damage; }
    void SetSource(AttackableUnit* from) override;

protected:
    /// The source's attack, as last seen once the source is gone. None for a buff that never had a source.
    std::optional<float> SourceAttack();
    float TargetMaxHp() const;
    void Deal(float damage);

    DamageEventParameters parameters; // serves every hit; aimed at the carrier

private:
    std::optional<float> lastAttack;
};

/// Damage at each tick: a flat part and a percentage of the source's attack, for each stack. While the buff has exactly
/// one stack, each tick also deals the "init" parts.
class DOTBuff : public ADamageEffect {
public:
    static constexpr ScriptLabel labels[]{"init_damage_percent", "init_damage_flat", "total_percent_bonus",
                                          "total_flat_bonus"};

    using ADamageEffect::ADamageEffect;
    void OnTrigger() override;

private:
    float initDamagePercentBonus = Thousandths("init_damage_percent");
    float initDamageFlatBonus = Thousandths("init_damage_flat");
    float totalPercentBonus = Thousandths("total_percent_bonus");
    float totalFlatBonus = Thousandths("total_flat_bonus");
};

/// Damage from the ground at each tick: a flat part and a percentage of the carrier's maximum, past its defence.
class DOTTileBuff : public ADamageEffect {
public:
    static constexpr ScriptLabel labels[]{"flat_damage", "percent_damage"};

    using ADamageEffect::ADamageEffect;
    void OnTrigger() override { DealAs(nullptr, DamagePerTick()); }

protected:
    float DamagePerTick() const { return flatDamage + TargetMaxHp() * percentDamage; }
    void DealAs(AttackableUnit* attacker, float damage);

private:
    float flatDamage = static_cast<float>(Whole("flat_damage"));
    float percentDamage = Decimal("percent_damage") / 100;
};

/// The same from a unit, and never more than its attack.
class DOTByHpBuff : public DOTTileBuff {
public:
    using DOTTileBuff::DOTTileBuff;
    void OnTrigger() override;
};

/// One hit when the buff is added: a flat part and a percentage of the source's attack.
class TriggerDamageEffect : public ADamageEffect {
public:
    static constexpr ScriptLabel labels[]{"flat_bonus", "percent_bonus"};

    using ADamageEffect::ADamageEffect;
    void OnAdd() override { Deal(flatBonus + SourceAttack().value_or(0) * percentBonus / 100); }

private:
    float flatBonus = Thousandths("flat_bonus");
    float percentBonus = Thousandths("percent_bonus");
};

/// A melee hit splashes a percentage of the source's attack on the enemies around its first target that it missed.
class MeleeFuryEffect : public ADamageEffect {
public:
    static constexpr ScriptLabel labels[]{"fury_range", "damage_percent"};

    using ADamageEffect::ADamageEffect;
    void OnTrigger(const ProcessBuffEventTriggerData& triggerData) override;

private:
    float furyRange = Thousandths("fury_range");
    float damagePercent = Thousandths("damage_percent");
};

/// Deals `Cookie1` + `Cookie2` × the source's attack + `Cookie3` × the carrier's maximum. Rows can't name it.
class DamageBuffEffect : public ADamageEffect {
public:
    using ADamageEffect::ADamageEffect;
    void OnTrigger() override;
};

} // namespace game
