/*
 * Keeps the clocks of a cast and a cooldown for the spells built on it. BeginCast resets the cast,
 * CastingUpdate fires TriggerCast once and then FinishCast, and SetState tells local listeners
 * and, from the server, the clients.
 */
#include "game/arena/abilities/framework/TimedSpell.h"

#include "engine/animation/Animator.h"
#include "game/arena/core/Milliseconds.h"

namespace arena {

void TimedSpell::SetState(int state) {
    currentState = state;
    RaiseStateChanged(state);
    if (IsServer()) ClientRpcSetState(state);
}

void TimedSpell::BeginCast(int duration, int triggerFrame) {
    castDuration = duration;
    castTriggerFrame = triggerFrame;
    castFrameTriggered = false;
    currentCastTime = 0;
    CheckAndLockCastMovement();
    CheckAndLockCastRotation();
    spellOwner->SetIntAnimator(engine::Animator::blowAfter, triggerFrame);
    PlayCastAnimation();
}

void TimedSpell::CastingUpdate(float delta) {
    const int casting = CurrentState();
    currentCastTime = CountUp(currentCastTime, delta, castDuration);
    if (currentCastTime >= castTriggerFrame && !castFrameTriggered) {
        TriggerCast();
        castFrameTriggered = true;
    }
    // TriggerCast may have interrupted the spell, and a cast that has already left its state must
    // not finish again.
    if (currentCastTime == castDuration && CurrentState() == casting) FinishCast();
}

bool TimedSpell::CountCooldown(float delta) {
    SetCooldown(CountDown(currentCooldown, delta), true);
    return CurrentCoolDown() == 0;
}

int TimedSpell::ComputeCooldown(CharacterStatType rate) const {
    // A cooldown of 1000 at a rate of 1.25 gives 800.
    return cooldown = Truncate(static_cast<float>(spellData->cooldown) / OwnerStat(rate));
}

void TimedSpell::PlayAnimation(const std::string& trigger) {
    if (!trigger.empty()) spellOwner->TriggerAnimator(trigger);
}

} // namespace arena
