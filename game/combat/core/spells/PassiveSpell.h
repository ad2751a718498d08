#pragma once
#include "game/combat/core/spells/Spell.h"

namespace game {

/// Base of spells that work by themselves from `Active` until `Disable`, also while they are locked.
class PassiveSpell : public Spell {
public:
    bool Enabled = false;

    void Active() override {
        Enabled = true;
        Spell::Active();
    }
    void Disable() override {
        Enabled = false;
        Spell::Disable();
    }
};

} // namespace game
