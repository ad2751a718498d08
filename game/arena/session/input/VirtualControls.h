#pragma once
#include "engine/ui/Joystick.h"
#include "engine/ui/UiRect.h"

#include <functional>

// What the touch controls of a match tell their filter. Directions point right and up, and are at most 1 long.

namespace arena {

class AArenaSpell;

bool IsZeroDirection(glm::vec2 direction);

/// The movement stick. A press alone says nothing yet: the hero starts with the first drag.
class MovementUIJoystick final : public engine::Joystick {
public:
    std::function<void()> onPressDown, onPressUp;
    std::function<void(glm::vec2)> onDragging;
    REFLECT_DERIVED(MovementUIJoystick, Joystick)

    /// A place on the canvas as the knob's anchored position.
    glm::vec2 ScreenPointToAnchoredPosition(glm::vec2 place) const;

    void OnPointerDown(const engine::Pointer& pointer) override;
    void OnPointerUp(const engine::Pointer& pointer) override;
    void OnDrag(const engine::Pointer& pointer) override;
};

/// Base of the buttons and sticks of attacks and skills. Buttons are joysticks too, so that `StickKeys` can work them.
class BaseSpellUIVirtualController : public engine::Joystick {
public:
    std::function<void(int index)> onPressDown;
    std::function<void(int index, bool validInput)> onPressUp;
    std::function<void(int index, glm::vec2 direction)> onDragging, onEndDragging;
    REFLECT_DERIVED(BaseSpellUIVirtualController, Joystick)

    /// Null before it is bound, and once the spell is gone.
    AArenaSpell* Spell() const;

    virtual bool IsButtonSpell() const { return false; }
    /// The index is the skill's slot, or -1 for the normal attack.
    virtual void SetData(int index, AArenaSpell* newSpell);
    virtual void OnSpellRemoved() { Detach(); }
    virtual void OnSpellCooldownSet(int cooldown) {}
    virtual void OnSpellStateChange(int spellState) {}
    /// Hides it for good: it hears and tells nothing more.
    virtual void Release();

private:
    void Detach();

    engine::Ref<AArenaSpell> spell;
};

} // namespace arena
