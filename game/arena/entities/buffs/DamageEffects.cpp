// The buff effects that hurt and heal. They only post on the bus; the game controller changes the hit points.
#include "engine/core/Log.h"
#include "engine/core/Loop.h"
#include "engine/core/Time.h"
#include "game/arena/core/ArenaEvents.h"
#include "game/arena/entities/ArenaCharacter.h"
#include "game/arena/entities/GameLogic.h"
#include "game/arena/entities/buffs/ArenaBuff.h"
#include "game/arena/entities/buffs/EffectCreators.h"

#include <algorithm>

namespace arena {
namespace {

bool HasBothEnds(const ArenaBuff& buff) {
    return buff.Source() && buff.Target();
}

// Needs both ends checked by the caller. A damage of 0 is posted like any other.
void PostDamage(const ArenaBuff& buff, float damage) {
    Post(CoreGameplayEventID::EntityTakeDamage,
         TakeDamageData{.from = buff.Source(), .target = buff.Target(), .damage = damage});
}

// Hit is the fixed path from check to post. Subclasses change when it runs by overriding
// OnTrigger, or how much it does by overriding CalculateDamage.
class DamageEffect : public IArenaBuffEffect {
public:
    explicit DamageEffect(const DamageEffectCreator& data, bool isTrueDamage = false)
        : data(data), isTrueDamage(isTrueDamage) {}

    void OnTrigger(BuffMoment moment, ArenaBuff& buff) override {
        if (moment == BuffMoment::OnAdd) Hit(buff);
    }

protected:
    void Hit(const ArenaBuff& buff) const {
        if (HasBothEnds(buff)) PostDamage(buff, CalculateDamage(buff));
    }

    // Reads both ends without a check, so call it only after HasBothEnds. It gives 0 when either
    // end can't take part in attacks or the target can't take damage now.
    virtual float CalculateDamage(const ArenaBuff& buff) const {
        const IArenaAttackableEntity* target = buff.Target()->AsAttackable();
        const IArenaAttackableEntity* source = buff.Source()->AsAttackable();
        if (!target || !target->CanTakeDamage() || !source) return 0;
        // The scale is in percent: with a flat damage of 20, an attack of 200 and a scale of 15
        // this is 20 + 200 * 15 / 100 = 50, before the defence.
        const float damage = data.flatDamage + source->GetAttackDamage() * data.percentDamageScale / 100;
        return std::max(0.0f, isTrueDamage ? damage : target->ReduceDamage(damage));
    }

private:
    // A reference into the creator, which must outlive every effect it has made.
    const DamageEffectCreator& data;
    bool isTrueDamage;
};

class DamageOverTimeEffect : public DamageEffect {
public:
    using DamageEffect::DamageEffect;

    void OnTrigger(BuffMoment moment, ArenaBuff& buff) override {
        if (moment == BuffMoment::OnAdd || moment == BuffMoment::OnTick) Hit(buff);
    }
};

class JackSkill3DotEffect : public DamageOverTimeEffect {
public:
    using DamageOverTimeEffect::DamageOverTimeEffect;

protected:
    // The stacks multiply what is left after the defence: 50 a stack makes 150 at three stacks. A
    // new stack doesn't hit by itself; it counts from the next tick on.
    float CalculateDamage(const ArenaBuff& buff) const override {
        return DamageEffect::CalculateDamage(buff) * static_cast<float>(buff.StackCount());
    }
};

// Unlike DamageOverTimeEffect, it calculates once and keeps the result. Later changes to the
// source's attack, the target's defence or whether it can take damage don't alter the ticks.
class DotEffect : public DamageEffect {
public:
    using DamageEffect::DamageEffect;

    void OnTrigger(BuffMoment moment, ArenaBuff& buff) override {
        if (!HasBothEnds(buff)) return;
        if (moment == BuffMoment::OnAdd) {
            damage = CalculateDamage(buff);
            PostDamage(buff, damage);
        } else if (moment == BuffMoment::OnTick) {
            engine::Log::Debug("trigger: {}", damage);
            PostDamage(buff, damage);
        }
    }

private:
    float damage = 0;
};

class DotHpPercent : public IArenaBuffEffect {
public:
    explicit DotHpPercent(float hpPercent) : hpPercent(hpPercent) {}

    void OnTrigger(BuffMoment moment, ArenaBuff& buff) override {
        // OnAdd does nothing here, so the first loss comes with the first tick.
        if (moment != BuffMoment::OnTick || !HasBothEnds(buff)) return;
        // A maximum of 2000 and 5 percent make 100 a tick. A target that is no character loses
        // nothing.
        if (const ArenaCharacter* target = buff.TargetCharacter())
            PostDamage(buff, target->GetMaxHp() * hpPercent / 100);
    }

private:
    float hpPercent;
};

class HealEffect : public IArenaBuffEffect {
public:
    explicit HealEffect(const HealEffectCreator& data) : data(data) {}

    // Each stack heals the full amount again, not a share of it. The source isn't checked, so
    // `from` can be empty when it is gone.
    void OnTrigger(BuffMoment moment, ArenaBuff& buff) override {
        if (moment != BuffMoment::OnAdd && moment != BuffMoment::OnStack) return;
        const IArenaAttackableEntity* target = buff.Target() ? buff.Target()->AsAttackable() : nullptr;
        if (!target || !target->CanTakeHeal()) return;
        const float amount = GameLogic::GetHealingHp(target, data.flatHeal, data.percentMaxHeal / 100, data.trueHeal);
        Post(CoreGameplayEventID::EntityTakeHeal,
             TakeHealData{.from = buff.Source(), .target = buff.Target(), .healAmount = amount});
    }

private:
    const HealEffectCreator& data;
};

// Healing is off at first. A hit starts a wait, the end of the wait turns healing on, and ticks
// heal until the target is full or is hit again. A target that is never hit is never healed, even
// if it starts with missing hit points.
class RegenBuffEffect : public IArenaBuffEffect {
public:
    explicit RegenBuffEffect(const RegenBuffEffectCreator& data) : data(data) {}

    void OnTrigger(BuffMoment moment, ArenaBuff& buff) override {
        // Kept from OnAdd, so that OnEnd takes the listener off the same character.
        if (moment == BuffMoment::OnAdd) target = buff.TargetCharacter();
        if (!target) return;
        if (moment == BuffMoment::OnAdd) target->onUnitTakeDamage.Add(this, &RegenBuffEffect::WaitForCalm);
        if (moment == BuffMoment::OnTick && isActivate) Heal();
        if (moment == BuffMoment::OnEnd) target->onUnitTakeDamage.Remove(this, &RegenBuffEffect::WaitForCalm);
    }

private:
    engine::Task<> WaitForCalm() {
        isActivate = false;
        // Each hit starts the wait anew with a token of its own. A wait left over from an earlier
        // hit would turn healing on too early.
        const engine::CancelToken token = delaySource.Restart();
        // Counts down by frame time: 3 seconds at 0.5 a frame take six frames. With a delay of 0
        // or less healing is on at once.
        for (float remaining = data.delayTime; remaining > 0;) {
            remaining -= engine::Time::Delta();
            co_await engine::NextFrame(token);
        }
        isActivate = true;
    }

    void Heal() {
        if (target->GetMaxHp() <= target->GetCurrentHp()) {
            // Being full turns healing off, so it takes another hit and another full wait to start
            // it again.
            isActivate = false;
            return;
        }
        // The target counts as its own healer, not the buff's source. At 13 percent, a maximum of
        // 1000 gives 130 a tick, even if fewer points are missing.
        Post(CoreGameplayEventID::EntityTakeHeal,
             TakeHealData{.from = target, .target = target, .healAmount = target->GetMaxHp() * data.hpPercent / 100});
    }

    const RegenBuffEffectCreator& data;
    engine::Ref<ArenaCharacter> target;
    engine::CancelSource delaySource;
    bool isActivate = false;
};

} // namespace

std::unique_ptr<IArenaBuffEffect> DamageEffectCreator::CreateEffect() const {
    return std::make_unique<DamageEffect>(*this);
}

std::unique_ptr<IArenaBuffEffect> DamageOverTimeEffectCreator::CreateEffect() const {
    return std::make_unique<DamageOverTimeEffect>(*this);
}

std::unique_ptr<IArenaBuffEffect> JackSkill3DotEffectCreator::CreateEffect() const {
    return std::make_unique<JackSkill3DotEffect>(*this);
}

std::unique_ptr<IArenaBuffEffect> DotEffectCreator::CreateEffect() const {
    // The only creator here that passes on a choice of true damage; the other damage effects keep
    // the default and go through ReduceDamage.
    return std::make_unique<DotEffect>(*this, trueDamage);
}

std::unique_ptr<IArenaBuffEffect> DotHpPercentEffectCreator::CreateEffect() const {
    return std::make_unique<DotHpPercent>(percent);
}

std::unique_ptr<IArenaBuffEffect> HealEffectCreator::CreateEffect() const {
    return std::make_unique<HealEffect>(*this);
}

std::unique_ptr<IArenaBuffEffect> RegenBuffEffectCreator::CreateEffect() const {
    return std::make_unique<RegenBuffEffect>(*this);
}

} // namespace arena
