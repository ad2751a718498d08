#pragma once
#include "game/arena/abilities/framework/ArenaSpell.h"

namespace arena {

/// What skills and normal attacks share: a state that clients mirror, a cast with one trigger moment, a cooldown.
class TimedSpell : public AArenaSpell {
public:
    int CurrentState() const override { return currentState; }
    int CurrentCoolDown() const override { return currentCooldown; }
    void SetState(int state) override;

protected:
    virtual void IdleUpdate(float delta) {}
    virtual void CastingUpdate(float delta);
    /// The cast's moment of effect. The spell may be interrupted from within; the step then ends there.
    virtual void TriggerCast() { PlayFinishCastAnimation(); }
    virtual void FinishCast() = 0;
    virtual void PlayCastAnimation() { PlayAnimation(spellData->castAnimation); }
    virtual void PlayFinishCastAnimation() { PlayAnimation(spellData->finishCastAnimation); }
    /// An empty name is skipped.
    virtual void PlayAnimation(const std::string& trigger);

    /// Resets the cast's clock, takes the cast locks and plays the animation.
    void BeginCast(int duration, int triggerFrame);
    /// Tells whether the cooldown is over.
    bool CountCooldown(float delta);
    /// Stores the record's cooldown at this rate as `cooldown`.
    int ComputeCooldown(CharacterStatType rate) const;

    int currentCastTime = 0;
    int castDuration = 0;
    int castTriggerFrame = 0;
    bool castFrameTriggered = false;

    mutable engine::Synced<int> cooldown{this}; // the full one, as last computed
    engine::Synced<int> currentState{this};
    engine::Synced<int> currentCooldown{this};

private:
    void DoSetState(int state) { RaiseStateChanged(state); }

    engine::ToObservers<&TimedSpell::DoSetState> ClientRpcSetState{this};
};

} // namespace arena
