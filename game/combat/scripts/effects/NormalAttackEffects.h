#pragma once
#include "game/combat/scripts/effects/ABuffEffect.h"
#include "game/content/TargetFilter.h"

#include <vector>

namespace game {

class Spell;

/// Base of the effects that change the normal attack which the carrier had when it first got the buff. They do nothing
/// for a carrier without one.
class ANormalAttackEffect : public ABuffEffect {
public:
    explicit ANormalAttackEffect(const BuffEffectSetup& setup);

protected:
    using IdList = std::vector<int> Spell::*;

    /// Adds an id to one of the attack's lists, until `TakeIdsBack`.
    void AddId(IdList list, int id);
    void TakeIdsBack();

    std::shared_ptr<Spell> normalAttackSpell; // may be none

private:
    std::vector<std::pair<IdList, int>> addedIds;
};

/// Gives the attack an element: whoever it damages gets a buff.
class AddNormalAttackModifier : public ANormalAttackEffect {
public:
    static constexpr ScriptLabel labels[]{{"modifier_buff_id", "SpellBuffAddDatas"}, "modifier_name"};

    using ANormalAttackEffect::ANormalAttackEffect;
    BuffEffectType GetType() const override { return BuffEffectType::UpgradeSpell; }
    void OnAdd() override;
    void OnEnd() override;

private:
    int modifierBuffId = Whole("modifier_buff_id");
    std::string modifierName = Text("modifier_name"); // "toxic", "fire", "ice" or "electro"
};

/// Adds visual effects to the attack's projectiles: `Cookie1` at the launch, `Cookie2` in flight, `Cookie3` at the hit.
class NormalAttackVfxAttach : public ANormalAttackEffect {
public:
    static constexpr std::string_view firstCookieLinksTo = "VfxDatas";

    using ANormalAttackEffect::ANormalAttackEffect;
    BuffEffectType GetType() const override { return BuffEffectType::NormalAttackVfxAttachment; }
    void OnAdd() override;
    void OnEnd() override { TakeIdsBack(); }
};

/// The attack's hits grant buff-add row `Cookie1`. Rows can't name it.
class WeaponBulletBuffAttach : public ANormalAttackEffect {
public:
    using ANormalAttackEffect::ANormalAttackEffect;
    BuffEffectType GetType() const override { return BuffEffectType::WeaponAttachment; }
    void OnAdd() override;
    void OnEnd() override { TakeIdsBack(); }
};

/// Makes the magazine and its display follow after the effects before it have changed the carrier's stats.
class TriggerUpdateMainSpellAmmoEffect : public RefreshEffect<ANormalAttackEffect> {
public:
    using RefreshEffect::RefreshEffect;
    BuffEffectType GetType() const override { return BuffEffectType::NormalAttackVfxAttachment; }

private:
    void Refresh() const override;
};

/// A projectile may kill outright whom it hits with little health left, but no boss.
class HeadshotEffect : public ABuffEffect {
public:
    static constexpr ScriptLabel labels[]{"headshot_chance", "remain_hp_percent_threshold", "target_filter"};

    explicit HeadshotEffect(const BuffEffectSetup& setup);
    BuffEffectType GetType() const override { return BuffEffectType::CastBullet; }
    void OnTrigger(const ProcessBuffEventTriggerData& triggerData) override;

private:
    float headshotChance = Thousandths("headshot_chance");                 // percent
    float remainHpEventValue = Thousandths("remain_hp_percent_threshold"); // fraction of the maximum
    TargetFilter targetFilter{};
};

/// Every few melee hits of the source are followed at once by a faster, harder blow. It is empowered until that blow
/// hits or its time is over.
class MeleeThirdBlowEffect : public ABuffEffect {
public:
    static constexpr ScriptLabel labels[]{"hit_limit", "damage_bonus_percent", "attack_speed_bonus",
                                          "next_hit_duration"};

    using ABuffEffect::ABuffEffect;
    BuffEffectType GetType() const override { return BuffEffectType::Damage; }
    void OnTrigger(const ProcessBuffEventTriggerData& triggerData) override;
    void OnUpdate(float deltaTime) override;
    void OnEnd() override;

private:
    void Empower();
    void EndEmpowerment();

    int hitLimit = Whole("hit_limit");
    float damageBonusPercent = Thousandths("damage_bonus_percent");
    float attackSpeedBonus = Thousandths("attack_speed_bonus");
    float nextHitDuration = Thousandths("next_hit_duration"); // seconds

    int currentHit = 0;
    bool isBlowDue = false;
    float currentDuration = 0;
    engine::Ref<AttackableUnit> empoweredUnit;
    std::shared_ptr<Spell> empoweredAttack; // none while it counts
};

} // namespace game
