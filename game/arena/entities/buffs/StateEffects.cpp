// The buff effects that last: what they do to the target when the buff is added, they undo at its end.
#include "engine/core/Log.h"
#include "game/arena/core/PresentationEvents.h"
#include "game/arena/entities/ArenaCharacter.h"
#include "game/arena/entities/body/EntityTransform.h"
#include "game/arena/entities/buffs/ArenaBuff.h"
#include "game/arena/entities/buffs/EffectCreators.h"
#include "game/arena/entities/components/CharacterVfxVisualizer.h"
#include "game/arena/entities/components/EntityAnimator.h"
#include "game/arena/entities/content/PresentationRecords.h"
#include "game/arena/entities/content/RecordCheck.h"
#include "game/arena/world/bots/IAISupporter.h"
#include "game/arena/world/effects/IArenaVfxHandler.h"

#include <array>

namespace arena {
namespace {

// Modifiers

class StatModifiersEffect : public IArenaBuffEffect {
public:
    // The span only views the creator's list. That list must stay alive and unchanged until OnEnd,
    // which removes by the same values that were added.
    explicit StatModifiersEffect(std::span<const CharacterStatModifier> modifiers) : modifiers(modifiers) {}

    void OnTrigger(BuffMoment moment, ArenaBuff& buff) override {
        ArenaCharacter* target = buff.TargetCharacter();
        if (!target) return;
        // One set for the buff and one more for each stack that is really added. At the highest
        // count there is no new stack, so no set is added either.
        if (moment == BuffMoment::OnAdd || moment == BuffMoment::OnStack) target->AddStatModifiers(modifiers);
        if (moment != BuffMoment::OnEnd) return;
        // Takes back as many sets as were added: a buff stacked twice after its start has a count
        // of 3 and removes three. This relies on StackCount matching the number of OnAdd and
        // OnStack calls.
        for (int stack = 0; stack < buff.StackCount(); ++stack) target->RemoveStatModifiers(modifiers);
    }

private:
    std::span<const CharacterStatModifier> modifiers;
};

class StatusModifiersEffect : public IArenaBuffEffect {
public:
    explicit StatusModifiersEffect(std::span<const CharacterStatusModifier> modifiers) : modifiers(modifiers) {}

    // OnStack is left out on purpose of the pairing: one set goes on at OnAdd and one comes off at
    // OnEnd, whatever the count.
    void OnTrigger(BuffMoment moment, ArenaBuff& buff) override {
        ArenaCharacter* target = buff.TargetCharacter();
        if (!target) return;
        if (moment == BuffMoment::OnAdd) {
            target->AddStatusModifiers(modifiers);
            // Asked after the modifiers are on, since they are what may forbid the movement.
            if (!target->CanMove()) target->StopMovement(); // or its legs would run on the spot
        }
        if (moment == BuffMoment::OnEnd) target->RemoveStatusModifiers(modifiers);
    }

private:
    std::span<const CharacterStatusModifier> modifiers;
};

class LunaSkill1Effect : public IArenaBuffEffect {
public:
    void OnTrigger(BuffMoment moment, ArenaBuff& buff) override {
        ArenaCharacter* target = buff.TargetCharacter();
        if (!target) return;
        if (moment == BuffMoment::OnAdd) {
            // Each bonus equals the target's total at this moment, so a total of 1.5 gets a flat
            // bonus of 1.5. Later changes to the stats don't alter it.
            for (CharacterStatModifier& modifier : modifiers)
                modifier.flatBonus = target->Stats().GetStatTotal(modifier.stat);
            target->AddStatModifiers(modifiers);
        }
        // Uses the amounts stored at OnAdd. Working them out again here would read totals that
        // already contain the bonus, and take off too much.
        if (moment == BuffMoment::OnEnd) target->RemoveStatModifiers(modifiers);
    }

private:
    // Owned by the effect, not the creator, because the amounts differ from target to target.
    std::array<CharacterStatModifier, 2> modifiers{{{CharacterStatType::AtkSpeed}, {CharacterStatType::Reload_Speed}}};
};

// Crowd control

class StunBuffEffect : public IArenaBuffEffect {
public:
    // OnAdd decides once whether the stun takes hold and keeps the target in `stunned`; OnEnd
    // undoes only what that recorded.
    void OnTrigger(BuffMoment moment, ArenaBuff& buff) override {
        if (moment == BuffMoment::OnAdd) OnAddTrigger(buff);
        if (moment == BuffMoment::OnEnd) OnEndTrigger();
    }

protected:
    // How the start of the stun looks. Subclasses can add to it, while the end always goes through
    // ShowStunStatus.
    virtual void VisualStunEffect(ArenaCharacter& target) const { ShowStunStatus(target); }

private:
    void OnAddTrigger(const ArenaBuff& buff) {
        ArenaCharacter* target = buff.TargetCharacter();
        // Leaves `stunned` empty for an immune target, so OnEnd removes no status that this buff
        // never added, even if the immunity is gone by then.
        if (!target || !target->Statuses().GetStatusValue(CharacterStatusType::CanBeStun)) return;
        stunned = target;
        target->InterruptCurrentActions();
        // Must come before VisualStunEffect, which reads the status to decide what to show.
        target->AddStatusModifier(Const::STUN_STATUS);
        target->onUnitDie.Add(this, &StunBuffEffect::OnTargetDie);
        VisualStunEffect(*target);
        // Only a target with this component needs to be told; for others the status alone does the
        // work.
        if (auto* bot = target->GetComponent<IAISupporter>()) bot->BeginStunEffect();
    }

    void OnEndTrigger() {
        if (!stunned) return;
        stunned->onUnitDie.Remove(this, &StunBuffEffect::OnTargetDie);
        // The status goes first, since ShowStunStatus reads it. The other way round the target
        // would keep its stunned look.
        stunned->RemoveStatusModifier(Const::STUN_STATUS);
        ShowStunStatus(*stunned);
        if (auto* bot = stunned->GetComponent<IAISupporter>()) bot->EndStunEffect();
    }

    // Hides the visual effect at death without waiting for the buff's end. It passes false
    // directly, because this buff's stun status is only taken off in OnEndTrigger and
    // ShowStunStatus could still read it as set.
    void OnTargetDie() {
        stunned->onUnitDie.Remove(this, &StunBuffEffect::OnTargetDie);
        if (CharacterVfxVisualizer* looks = stunned->VfxVisualizer()) looks->ActiveStunVfx(false);
    }

    /// By the status, so that the look lasts until the last of several stuns has ended.
    static void ShowStunStatus(ArenaCharacter& target) {
        const bool isStunned = target.Statuses().GetStatusValue(CharacterStatusType::Stun);
        target.SetBoolAnimator(CharacterAnimationConst::STUN_ANIMATION_NAME, isStunned);
        if (CharacterVfxVisualizer* looks = target.VfxVisualizer()) looks->ActiveStunVfx(isStunned);
    }

    engine::Ref<ArenaCharacter> stunned; // none when the target was immune
};

// Changes only the look at the start. Immunity, status and the end are those of the plain stun.
class KnockInAirborneEffect : public StunBuffEffect {
public:
    explicit KnockInAirborneEffect(const KnockInAirborneEffectCreator& data) : data(data) {}

protected:
    void VisualStunEffect(ArenaCharacter& target) const override {
        StunBuffEffect::VisualStunEffect(target);
        // The duration is the one of the throw, from the creator, and is independent of how long
        // the buff lasts. Both values are handed on in the creator's units, milliseconds and
        // thousandths.
        if (CharacterVfxVisualizer* looks = target.VfxVisualizer())
            looks->VisualKnockInAirborne(data.duration, data.height);
    }

private:
    const KnockInAirborneEffectCreator& data;
};

class KnockbackEffect : public IArenaBuffEffect {
public:
    explicit KnockbackEffect(float force) : force(force) {}

    // Begin runs before the flag is tested because it sets it. An ignored push then skips every
    // later moment, OnEnd included.
    void OnTrigger(BuffMoment moment, ArenaBuff& buff) override {
        if (!buff.Target()) return;
        if (moment == BuffMoment::OnAdd) Begin(buff);
        if (ignoreKnockBack) return;
        if (moment == BuffMoment::OnRefresh) Push(*buff.Target());
        if (moment == BuffMoment::OnEnd) Release(buff);
    }

private:
    // One list for both Begin and Release, so that what is locked is also what is unlocked.
    static constexpr std::array locks{Const::LOCK_MOVEMENT_STATUS, Const::LOCK_ROTATION_STATUS};

    void Begin(const ArenaBuff& buff) {
        // Only the direction of the vector counts, so (3, 0, 4) becomes (0.6, 0, 0.8); the speed
        // comes from `force`. Without a vector the direction is zero.
        forceDirection = Normalized(buff.AdditionalTakeBuffData().value_or(glm::vec3(0)));
        // Comes before the immunity check, so an immune target is stopped and interrupted as well.
        buff.Target()->StopMovement();
        buff.Target()->InterruptCurrentActions();

        ArenaCharacter* target = buff.TargetCharacter();
        // A target that is no character has no statuses to lock. It keeps ignoreKnockBack at false
        // and is still pushed.
        if (!target) return;
        // Decided once for the whole buff. If Release asked again, it could take off locks that
        // were never put on, or leave some behind.
        ignoreKnockBack = !target->Statuses().GetStatusValue(CharacterStatusType::CanBeKnockBack);
        if (ignoreKnockBack) return;
        target->AddStatusModifiers(locks);
        if (auto* bot = target->GetComponent<IAISupporter>()) bot->BeginKnockBackEffect();
    }

    // Called at every refresh. It hands on a speed, not a distance, and a target without a
    // transform stays where it is.
    void Push(const ArenaEntity& target) const {
        if (AEntityTransform* body = target.Transform()) body->MoveDirection(forceDirection, force);
    }

    // Reached only when the push wasn't ignored, so for a character the locks are there to be
    // removed.
    static void Release(const ArenaBuff& buff) {
        ArenaCharacter* target = buff.TargetCharacter();
        if (!target) return;
        target->RemoveStatusModifiers(locks);
        if (auto* bot = target->GetComponent<IAISupporter>()) bot->EndKnockBackEffect();
    }

    float force; // units a second
    glm::vec3 forceDirection{0};
    bool ignoreKnockBack = false;
};

// Looks

template <void (CharacterVfxVisualizer::*show)(bool)>
class ActiveVfxEffect : public IArenaBuffEffect {
public:
    // The template argument picks which look is switched: on at OnAdd, off at OnEnd. The other
    // moments must return early, or a tick would switch it off.
    void OnTrigger(BuffMoment moment, ArenaBuff& buff) override {
        if (moment != BuffMoment::OnAdd && moment != BuffMoment::OnEnd) return;
        CharacterVfxVisualizer* looks = buff.Target() ? buff.Target()->VfxVisualizer() : nullptr;
        if (looks) (looks->*show)(moment == BuffMoment::OnAdd);
    }
};
using ActiveBurnVfxEffect = ActiveVfxEffect<&CharacterVfxVisualizer::ActiveBurnVfx>;
using ActiveFreezeVfxEffect = ActiveVfxEffect<&CharacterVfxVisualizer::ActiveFreezeVfx>;

class VfxAttachEffect : public IArenaBuffEffect {
public:
    explicit VfxAttachEffect(std::string vfxId) : vfxId(std::move(vfxId)) {}

    void OnTrigger(BuffMoment moment, ArenaBuff& buff) override {
        // The handler check keeps a second effect from being shown while one is still held.
        if (moment == BuffMoment::OnAdd && !vfxHandler && buff.Target() && !IsDead(buff)) Show(*buff.Target());
        if (moment == BuffMoment::OnEnd) Hide();
    }

private:
    /// A buff that comes with the last blow stands still with its target, so its effect would never end.
    static bool IsDead(const ArenaBuff& buff) {
        const ArenaCharacter* target = buff.TargetCharacter();
        return target && target->IsDead();
    }

    void Show(ArenaEntity& target) {
        // The handler comes back through this callback, which may outlive the effect. It therefore
        // holds a Ref to it and stores nothing once the effect is gone.
        auto keep = [self = engine::Ref(this)](IArenaVfxHandler& handler) {
            if (self) self->vfxHandler = &handler;
            engine::Log::Debug("set vfx handler {}", !self);
        };
        Post(CoreGameplayEventID::ShowGameVfx, ShowVfxData{.vfxId = vfxId,
                                                           .position = target.Position(),
                                                           .rotation = target.Rotation(),
                                                           .attachTarget = &target,
                                                           .createdVfxHandler = keep});
    }

    void Hide() {
        engine::Log::Debug("vfx handler end {}", !vfxHandler);
        // There is nothing to hide when no handler was handed over or the visual effect has
        // already gone.
        if (vfxHandler) vfxHandler->Hide();
        vfxHandler = nullptr;
    }

    std::string vfxId;
    engine::Ref<IArenaVfxHandler> vfxHandler;
};

} // namespace

std::unique_ptr<IArenaBuffEffect> StatModifiersEffectCreator::CreateEffect() const {
    // Hands over a view of this creator's own list, not a copy.
    return std::make_unique<StatModifiersEffect>(statModifier);
}

std::unique_ptr<IArenaBuffEffect> StatusModifiersEffectCreator::CreateEffect() const {
    return std::make_unique<StatusModifiersEffect>(modifier);
}

std::unique_ptr<IArenaBuffEffect> LunaSkill1EffectCreator::CreateEffect() const {
    return std::make_unique<LunaSkill1Effect>();
}

std::unique_ptr<IArenaBuffEffect> StunBuffEffectCreator::CreateEffect() const {
    return std::make_unique<StunBuffEffect>();
}

std::unique_ptr<IArenaBuffEffect> KnockInAirborneEffectCreator::CreateEffect() const {
    return std::make_unique<KnockInAirborneEffect>(*this);
}

std::unique_ptr<IArenaBuffEffect> KnockbackEffectCreator::CreateEffect() const {
    // From thousandths to whole units a second: 5000 becomes 5. The field is a float, so 500 gives
    // 0.5 and not 0.
    return std::make_unique<KnockbackEffect>(knockbackForce / 1000);
}

std::unique_ptr<IArenaBuffEffect> ActiveBurnVfxEffectCreator::CreateEffect() const {
    return std::make_unique<ActiveBurnVfxEffect>();
}

std::unique_ptr<IArenaBuffEffect> ActiveFreezeVfxEffectCreator::CreateEffect() const {
    return std::make_unique<ActiveFreezeVfxEffect>();
}

std::unique_ptr<IArenaBuffEffect> VfxAttachEffectCreator::CreateEffect() const {
    // The id is copied into the effect, which therefore doesn't depend on the creator afterwards.
    return std::make_unique<VfxAttachEffect>(attachVfxId);
}

void VfxAttachEffectCreator::Check(RecordCheck& check) const {
    const auto* vfx = check.Record<ScriptableBaseVfxData>(records::vfx, attachVfxId);
    // A life time of -1 means endless, so it passes only with useNetwork; one that runs out by
    // itself passes either way. When there is no record, this rule has nothing to object to.
    check.Require(!vfx || vfx->useNetwork || vfx->lifeTime != -1,
                  "an endless effect without useNetwork is never hidden");
}

} // namespace arena
