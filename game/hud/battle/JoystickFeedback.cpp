#include "game/hud/battle/JoystickFeedback.h"

#include "engine/core/Rotation.h"
#include "engine/tween/UiTweens.h"

#include <cmath>
#include <glm/trigonometric.hpp>

namespace game {

void JoystickHelper::OnCreated() {
    if (!Joystick) Joystick = GetComponent<ModifiedJoystick>();
    Joystick->OnJoystickClear.Add(this, &JoystickHelper::OnJoyStickClear);
    Joystick->OnDragEvent.Add(this, &JoystickHelper::OnJoyStickDrag);
    Joystick->OnPointerHold.Add(this, &JoystickHelper::OnJoyStickHold);
    Joystick->OnPointerDownEvent.Add(this, &JoystickHelper::OnJoyStickPointerDown);
    Joystick->OnPointerUpEvent.Add(this, &JoystickHelper::OnJoyStickPointerUp);
}

float JoystickHelper::StickAngle() const {
    return glm::degrees(std::atan2(Joystick->Direction().x, Joystick->Direction().y));
}

void JoyStickColorFeedback::OnJoyStickPointerDown() {
    background->color = activeBackgroundColor;
    handle->color = activeHandleColor;
}

void JoyStickColorFeedback::OnJoyStickPointerUp() {
    background->color = disableBackgroundColor;
    handle->color = disableHandleColor;
}

void JoyStickDirectFeedback::OnJoyStickDrag() {
    angle = StickAngle();
    directionTransform->GetTransform().SetLocalRotation(engine::Rotation::FromEuler({0, angle, 0}));
}

void JoystickHandleJellyFeedBack::OnJoyStickPointerDown() {
    currentTween.Kill();
    heldAt = joystickHandle->anchoredPosition;
}

void JoystickHandleJellyFeedBack::OnJoyStickPointerUp() {
    joystickHandle->anchoredPosition = heldAt;
    currentTween = engine::TweenAnchoredPosition(*joystickHandle, {0, 0}, animationDuration).SetEase(animationEase);
}

void JoyStickHighlightDirectFeedback::OnJoyStickDrag() {
    directImage->GetObject().SetActive(!Joystick->HandleInDeadZone);
    currentAngle = -StickAngle();
    directImage->GetTransform().SetLocalRotation(engine::Rotation::FromEuler({0, 0, currentAngle}));
}

} // namespace game
