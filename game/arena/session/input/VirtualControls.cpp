/*
 * Passes pointer events on as callbacks for the input filter, and ties a skill control to the
 * events of its spell. The joystick base handles a drag or release first, so callbacks see its
 * updated state.
 */
#include "game/arena/session/input/VirtualControls.h"

#include "game/arena/abilities/framework/ArenaSpell.h"

#include <glm/geometric.hpp>

using engine::Pointer;

namespace arena {

bool IsZeroDirection(glm::vec2 direction) {
    // Compares the squared length, so the limit is a length of 0.00001: (0.001, 0) still counts as
    // a direction.
    return glm::dot(direction, direction) < 1e-10f;
}

glm::vec2 MovementUIJoystick::ScreenPointToAnchoredPosition(glm::vec2 place) const {
    const engine::UiRect& rect = GetRect();
    // Moves the origin from the pivot to the middle: with a width of 200 and pivot 0, x = 100
    // becomes 0.
    return rect.FromCanvas(place) + (rect.pivot - 0.5f) * rect.Size();
}

void MovementUIJoystick::OnPointerDown(const Pointer& pointer) {
    // Passes over `Joystick`'s own press handling.
    Widget::OnPointerDown(pointer);
    BackToOriginPosition();
    if (onPressDown) onPressDown();
}

void MovementUIJoystick::OnPointerUp(const Pointer& pointer) {
    Joystick::OnPointerUp(pointer);
    if (onPressUp) onPressUp();
}

void MovementUIJoystick::OnDrag(const Pointer& pointer) {
    Joystick::OnDrag(pointer);
    if (onDragging) onDragging(input);
}

AArenaSpell* BaseSpellUIVirtualController::Spell() const {
    return spell.Get();
}

void BaseSpellUIVirtualController::SetData(int index, AArenaSpell* newSpell) {
    // Leaves the old spell first, or its events would still arrive here.
    Detach();
    spell = newSpell;
    if (!spell) return;
    spell->onChangeState.Add(this, &BaseSpellUIVirtualController::OnSpellStateChange);
    spell->onSpellRemoved.Add(this, &BaseSpellUIVirtualController::OnSpellRemoved);
    spell->onSpellCooldownSet.Add(this, &BaseSpellUIVirtualController::OnSpellCooldownSet);
}

void BaseSpellUIVirtualController::Detach() {
    if (!spell) return;
    spell->onChangeState.Remove(this, &BaseSpellUIVirtualController::OnSpellStateChange);
    spell->onSpellRemoved.Remove(this, &BaseSpellUIVirtualController::OnSpellRemoved);
    spell->onSpellCooldownSet.Remove(this, &BaseSpellUIVirtualController::OnSpellCooldownSet);
}

void BaseSpellUIVirtualController::Release() {
    GetObject().SetActive(false);
    Detach();
    onPressDown = nullptr;
    onPressUp = nullptr;
    onDragging = onEndDragging = nullptr;
}

} // namespace arena
