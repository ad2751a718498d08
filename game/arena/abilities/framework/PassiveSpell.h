#pragma once
#include "game/arena/abilities/framework/ArenaSpell.h"

namespace arena {

/// Base of the blockchain heroes' passives. It is never cast, and keeps a level from 0 to 4.
class BaseArenaPassiveSpell : public AArenaSpell {
public:
    REFLECT(BaseArenaPassiveSpell)

    int CurrentState() const override { return currentState; }
    int CurrentCoolDown() const override { return currentCooldown; }
    int CurrentChannelTime() const override { return currentChannelTime; }
    int GetCooldown() const override { return 0; }
    bool CanCast() const override { return false; }
    bool CanCancel() const override { return false; }
    void SetState(int state) override { currentState = state; }
    void SetCooldown(int cooldown, bool silentSet) override { currentCooldown = cooldown; }
    virtual void SetLevel(int newLevel) { level = newLevel; }

protected:
    int currentState = 0;
    int currentCooldown = 0;
    int currentChannelTime = 0;
    int level = 0;
};

} // namespace arena
