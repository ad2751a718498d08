#pragma once
#include "game/arena/abilities/framework/ActiveSpell.h"
#include "game/arena/abilities/framework/GroundBuffSpell.h"

// What the skills of several heroes have in common.

namespace arena {

class IArenaVfxHandler;

/// A skill that a cancel or a stun ends before its trigger. The cooldown starts all the same.
template <class Base = HeroActiveSpell>
class CancellableSkill : public Base {
public:
    void Cancel() override {
        if (this->IsBeforeTrigger()) this->EndExecution();
    }
    void Interrupt() override {
        Cancel();
        Base::Interrupt();
    }
};

using GroundBuffSkill = GroundBuffSpell<HeroActiveSpell>;

/// What protects a hero in the middle of a blink.
inline constexpr CharacterStatusModifier blinkImmunities[] = {{CharacterStatusType::CanBeStun, false},
                                                              {CharacterStatusType::CanBeKnockBack, false},
                                                              {CharacterStatusType::CanBeTargeted, false},
                                                              {CharacterStatusType::CanTakeDamage, false}};

/// An attached effect that its skill ends. Only a row with `useNetwork` and a lifetime can be hidden.
class HeldVfx : public engine::Watched {
public:
    /// An empty id shows nothing.
    void Show(const std::string& vfxId, ArenaEntity& anchor);
    void Hide();

private:
    engine::Ref<IArenaVfxHandler> handler;
};

} // namespace arena
