/*
 * An endless yoyo tween scales the object while this is enabled; disabling kills it and sets the
 * scale back to 1.
 */
#include "game/ui/widgets/PulseEffect.h"

#include "engine/tween/Tween.h"

using namespace engine;

namespace game {

void PulseEffect::OnEnabled() {
    TweenScale(*this, size, seconds).SetEase(Ease::InOutSine).SetLoops(Tween::endless, LoopKind::Yoyo).SetIdle();
}

void PulseEffect::OnDisabled() {
    KillTweens(*this);
    GetTransform().SetLocalScale(glm::vec3(1));
}

} // namespace game
