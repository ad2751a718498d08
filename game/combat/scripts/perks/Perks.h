#pragma once
#include "game/combat/scripts/perks/BaseNFTPassive.h"
#include "game/content/BaseStatDefinitions.h"

#include <vector>

// The perks. V and Y are the two values of a perk's row, in percent unless the comment says otherwise.

namespace game {

// ---- Healing

/// Heals V of the damage that it was told of, once.
class HealWhenAtk : public BaseNFTPassive {
public:
    using BaseNFTPassive::BaseNFTPassive;
    void SetAdditionData(const PerkCause& cause) override { damage = cause.damage; }
    void OnTrigger() override;

private:
    float damage = 0;
};

/// Heals V of the maximum every Y seconds.
class HealEachSecond : public BaseNFTPassive {
public:
    using BaseNFTPassive::BaseNFTPassive;
    void OnTrigger() override {}
    void OnUpdate(float deltaTime) override;

private:
    float timer = 0;
};

// ---- Buffs on those who are hit

/// One roll gives all targets of an attack a buff for V seconds.
class AddEffectToNormalAtk : public BaseNFTPassive {
public:
    using BaseNFTPassive::BaseNFTPassive;
    void SetAdditionData(const PerkCause& cause) override;
    void OnTrigger() override;

private:
    virtual int BuffId() const = 0;
    virtual float Chance() const = 0; // a fraction

    std::vector<engine::Ref<AttackableUnit>> targets;
};

class AddPoisonEffectToNormalAtk : public AddEffectToNormalAtk {
public:
    using AddEffectToNormalAtk::AddEffectToNormalAtk;

private:
    int BuffId() const override { return 3100145; }
    float Chance() const override { return GetYValueRarity() * percent; }
};

class AddIceEffectToNormalAtk : public AddEffectToNormalAtk {
public:
    using AddEffectToNormalAtk::AddEffectToNormalAtk;

private:
    int BuffId() const override { return 3100143; }
    float Chance() const override { return 0.2f; }
};

class AddFireEffectToNormalAtk : public AddEffectToNormalAtk {
public:
    using AddEffectToNormalAtk::AddEffectToNormalAtk;

private:
    int BuffId() const override { return 3100146; }
    float Chance() const override { return 0.3f; }
};

class AddStunEffectToNormalAtk : public AddEffectToNormalAtk {
public:
    using AddEffectToNormalAtk::AddEffectToNormalAtk;

private:
    int BuffId() const override { return 3100147; }
    float Chance() const override { return 0.18f; }
};

// ---- Bonuses for lost health

/// V for each full step of lost health. The bonus follows the health up and down, but stays as it is while less than
/// one step is lost.
class IncreaseStatWhenDecreaseHP : public BaseNFTPassive {
public:
    using BaseNFTPassive::BaseNFTPassive;
    void OnTrigger() override;

private:
    virtual float HpDecreaseValue() const = 0; // the step, a fraction
    virtual BaseStatDefinitions StatId() const = 0;

    float previousIncrease = 0;
};

class IncreaseAttackWhenDecreaseHP : public IncreaseStatWhenDecreaseHP {
public:
    using IncreaseStatWhenDecreaseHP::IncreaseStatWhenDecreaseHP;

private:
    float HpDecreaseValue() const override { return 0.1f; }
    BaseStatDefinitions StatId() const override { return BaseStatDefinitions::atk; }
};

/// On the row's stat.
class IncreaseStatAWhenDecreaseHP : public IncreaseStatWhenDecreaseHP {
public:
    using IncreaseStatWhenDecreaseHP::IncreaseStatWhenDecreaseHP;

private:
    float HpDecreaseValue() const override { return 0.05f; }
    BaseStatDefinitions StatId() const override;
};

/// For each 5 % of lost health, the row's stat gains V of the critical damage that the owner had at the first firing.
class IncreaseStatByTakeDamage : public BaseNFTPassive {
public:
    using BaseNFTPassive::BaseNFTPassive;
    void OnTrigger() override;

private:
    float previousIncrease = 0;
    float originTotal = -1; // below 0: not yet taken
};

/// V for good, the first time that it fires at 30 % health or less.
class IncreaseStatLower30HP : public BaseNFTPassive {
public:
    using BaseNFTPassive::BaseNFTPassive;
    void OnTrigger() override;

private:
    virtual BaseStatDefinitions StatModifierID() const = 0;
    virtual bool IsFlat() const { return false; }

    bool isTriggered = false;
};

class IncreaseSpeedWhenLower30HP : public IncreaseStatLower30HP {
public:
    using IncreaseStatLower30HP::IncreaseStatLower30HP;

private:
    BaseStatDefinitions StatModifierID() const override { return BaseStatDefinitions::move_spd; }
};

class IncreaseAttackLower30HP : public IncreaseStatLower30HP {
public:
    using IncreaseStatLower30HP::IncreaseStatLower30HP;

private:
    BaseStatDefinitions StatModifierID() const override { return BaseStatDefinitions::atk; }
};

class IncreaseCritRateLower30HP : public IncreaseStatLower30HP {
public:
    using IncreaseStatLower30HP::IncreaseStatLower30HP;

private:
    BaseStatDefinitions StatModifierID() const override { return BaseStatDefinitions::crit_rate; }
    bool IsFlat() const override { return true; }
};

// ---- Defence

/// Debuffs are V shorter, from its first firing on.
class DecreaseDebuffTime : public BaseNFTPassive {
public:
    using BaseNFTPassive::BaseNFTPassive;
    void OnTrigger() override;

private:
    bool isTriggered = false;
};

/// V more evasion for 30 seconds. A firing in that time starts them over.
class IncraseAvade : public BaseNFTPassive {
public:
    using BaseNFTPassive::BaseNFTPassive;
    void OnTrigger() override;
    void OnUpdate(float deltaTime) override;

private:
    virtual BaseStatDefinitions StatModifierID() const { return BaseStatDefinitions::evade_rate; }
    void SetBonus(float value);

    float bonus = 0; // that the owner has now
    float cTime = 0;
};

/// With a chance of V, the latest attacker takes half of its own damage.
class CounterAtk : public BaseNFTPassive {
public:
    using BaseNFTPassive::BaseNFTPassive;
    void SetAdditionData(const PerkCause& cause) override;
    void OnTrigger() override;

private:
    engine::Ref<AttackableUnit> damageOwner;
    float damageTake = 0;
};

// ---- Perks that no id chooses. S is the row's value for the lowest rarity, whatever the hero's.

/// With a chance of S, the magazine is full at once.
class FullAmmoWhenReload : public BaseNFTPassive {
public:
    using BaseNFTPassive::BaseNFTPassive;
    void OnTrigger() override;
};

/// S more defence with every firing.
class IncreaseDefWhenTakeDamage : public BaseNFTPassive {
public:
    using BaseNFTPassive::BaseNFTPassive;
    void OnTrigger() override;
};

class IncraseSpeedFirst30s : public IncraseAvade {
public:
    using IncraseAvade::IncraseAvade;

private:
    BaseStatDefinitions StatModifierID() const override { return BaseStatDefinitions::move_spd; }
};

/// S more move speed with every firing.
class IncreaseSpeedWhenReload : public BaseNFTPassive {
public:
    using BaseNFTPassive::BaseNFTPassive;
    void OnTrigger() override;
};

/// Heals S of the maximum.
class HealNFTPassive : public BaseNFTPassive {
public:
    using BaseNFTPassive::BaseNFTPassive;
    void OnTrigger() override;
};

/// One chance of S to heal 30 %, the first time that it fires at half health or less.
class HealWhenHpLower50 : public BaseNFTPassive {
public:
    using BaseNFTPassive::BaseNFTPassive;
    void OnTrigger() override;

private:
    bool isTriggered = false;
};

} // namespace game
