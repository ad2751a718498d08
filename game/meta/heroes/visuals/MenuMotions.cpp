#include "game/meta/heroes/visuals/MenuMotions.h"

#include "engine/core/Rotation.h"
#include "engine/core/Time.h"
#include "engine/tween/Tween.h"

#include <utility>

using namespace engine;

namespace game {

void RotateCharacter::OnEnabled() {
    if (targetRotate) targetRotate->GetTransform().SetRotation(Rotation::FromYaw(180));
}

void RotateCharacter::OnDrag(const Pointer& pointer) {
    // A fast mouse moves several times in one frame.
    if (!targetRotate || std::exchange(lastTurn, Time::FrameCount()) == Time::FrameCount()) return;
    Transform& model = targetRotate->GetTransform();
    const glm::vec3 step = axis * (pointer.delta.x < 0 ? -speed : speed);
    model.SetRotation(Rotation::FromEuler(Rotation::ToEuler(model.Rotation()) + step));
}

void AutoRotate::OnEnabled() {
    const glm::vec3 next = Rotation::ToEuler(GetTransform().LocalRotation()) + axis * speed;
    TweenAngles(GetObject(), next, 0.1f)
        .SetEase(Ease::Linear)
        .SetLoops(-1, LoopKind::Incremental)
        .SetIdle()
        .SetTarget(*this);
}

void AutoRotate::OnDisabled() {
    KillTweens(*this);
}

void AutoScale::OnEnabled() {
    GetTransform().SetLocalScale(startScale);
    TweenScale(GetObject(), endScale, duration).SetLoops(-1, LoopKind::Yoyo).SetIdle().SetUnscaled().SetTarget(*this);
}

void AutoScale::OnDisabled() {
    KillTweens(*this);
}

} // namespace game
