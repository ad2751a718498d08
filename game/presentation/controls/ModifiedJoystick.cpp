/*
 * Turns pointer input on a stick into press, drag, hold and release events. A press starts a hold
 * timer, which stops for the rest of that press once a drag leaves the dead zone. Drags are
 * reported straight from OnDrag or, with smoothing on, from OnFrame, where the reported direction
 * closes in on the raw one. A pulse of the scale runs apart from this until a press or until the
 * stick is disabled.
 */
#include "game/presentation/controls/ModifiedJoystick.h"

#include "engine/core/Time.h"
#include "engine/tween/Tween.h"

#include <algorithm>
#include <glm/geometric.hpp>

namespace game {
namespace {

constexpr float emphasisScale = 1.2f;
constexpr float emphasisTime = 0.15f; // seconds, each way

} // namespace

void ModifiedJoystick::OnPointerDown(const engine::Pointer& pointer) {
    OnPointerDownEvent.Post(*this);
    StopEmphasis();
    currentHoldTime = 0;
    isHolding = true;
    isDragged = false;
}

void ModifiedJoystick::OnDrag(const engine::Pointer& pointer) {
    isHolding = true;
    Joystick::OnDrag(pointer);
    // Compares squares, which needs no root: with a radius of 0.2, an input of (0.1, 0.1) gives
    // 0.02 against 0.04 and stays inside.
    HandleInDeadZone = glm::dot(input, input) < minimumDragDistance * minimumDragDistance;
    if (HandleInDeadZone) return;
    isDragged = true;
    if (IsSmooth()) return;
    currentInput = input;
    OnDragEvent.Post(*this);
}

void ModifiedJoystick::OnPointerUp(const engine::Pointer& pointer) {
    Joystick::OnPointerUp(pointer);
    // The press is over before anybody hears of it: the cast that it causes must not release the stick a second time.
    isHolding = false;
    OnPointerUpEvent.Post(*this);
    // Reset only after the event, so that its listeners can still read where the drag ended.
    HandleInDeadZone = false;
}

void ModifiedJoystick::OnFrame() {
    if (isHolding) InterpolateSmoothInput();
    // Asked again because a drag listener in the call above may have let go of the stick.
    if (isHolding) UpdateHolding();
}

void ModifiedJoystick::InterpolateSmoothInput() {
    if (!IsSmooth() || !isDragged) return;
    // At speed 10, a frame of 0.02 seconds closes a fifth of the gap. The clamp below keeps a long
    // frame from overshooting; without a speed variable the gap closes at once.
    const float fraction = smoothInputSpeed ? smoothInputSpeed->Value() * engine::Time::Delta() : 1;
    currentInput += (input - currentInput) * std::clamp(fraction, 0.0f, 1.0f);
    OnDragEvent.Post(*this);
}

void ModifiedJoystick::UpdateHolding() {
    if (isDragged) return;
    currentHoldTime = std::min(currentHoldTime + engine::Time::Delta(), minimumHoldDuration);
    if (currentHoldTime >= minimumHoldDuration) OnPointerHold.Post(*this);
}

void ModifiedJoystick::LetGo() {
    BackToOriginPosition();
    isHolding = false;
    HandleInDeadZone = false;
}

void ModifiedJoystick::Clear() {
    LetGo();
    OnJoystickClear.Post(*this);
}

void ModifiedJoystick::Emphase(bool isUseChild) {
    // The resting scale must be back before it is read below: taken in mid-pulse at 1.1, it would
    // let the next pulse grow to 1.32.
    StopEmphasis();
    const auto& children = GetObject().Children();
    if (isUseChild && children.empty()) return;
    const engine::Ref<engine::SceneObject> pulsing = isUseChild ? children.front() : &GetObject();
    restingScale = pulsing->GetTransform().LocalScale();
    emphasized = pulsing;
    emphasis = engine::TweenScale(*pulsing, restingScale * emphasisScale, emphasisTime)
                   .SetLoops(engine::Tween::endless, engine::LoopKind::Yoyo);
}

void ModifiedJoystick::StopEmphasis() {
    emphasis.Kill();
    if (emphasized) emphasized->GetTransform().SetLocalScale(restingScale);
    emphasized = nullptr;
}

void ModifiedJoystick::OnDisabled() {
    Joystick::OnDisabled();
    StopEmphasis();
}

} // namespace game
