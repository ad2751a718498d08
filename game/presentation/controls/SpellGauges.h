#pragma once
#include "game/presentation/controls/SpellJoyStick.h"

#include <memory>

namespace game {

class Spell;
struct OnHitStackParam;

/// How far a spell is charged. Posted with `EventID::OnUISpellCharge`.
struct OnUISpellChargeParam {
    float cur = 0;
    float max = 0;
    std::shared_ptr<Spell> spell{};
};

/// A gauge around a spell's button. It is hidden until its first value comes.
class SpellGauge : public engine::Component {
public:
    engine::Ref<engine::Image> icnBgr;
    engine::Ref<engine::Image> icnBorder;
    REFLECT(SpellGauge, icnBgr, icnBorder)

protected:
    /// Moves the gauge to `cur` of `max`; from the fraction `fullAt` on it counts as full, and its border pulses.
    bool Fill(float cur, float max, float fullAt);
};

/// The charge of the button's spell.
class SpellJoyStickCharge : public SpellGauge {
public:
    engine::Ref<SpellJoyStick> spellJoystick; // none: the one on the same object
    REFLECT_DERIVED(SpellJoyStickCharge, SpellGauge, spellJoystick)

    void SetFillAmout(float cur, float max);
    void OnCreated() override;

private:
    void OnSpellCharge(const OnUISpellChargeParam& charge);
};

/// The hit stack of the weapon, on the shoot button.
class SpellJoyStickNft : public SpellGauge {
public:
    engine::Ref<engine::Image> icnTarget; // shown while the stack is full
    REFLECT_DERIVED(SpellJoyStickNft, SpellGauge, icnTarget)

    void SetFillAmout(float cur, float max);
    void OnCreated() override;

private:
    void OnHitStack(const OnHitStackParam& stack);
};

} // namespace game
