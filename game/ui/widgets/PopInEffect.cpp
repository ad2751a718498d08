/*
 * Shrinks the object to nothing when enabled and tweens it back to full scale; disabling kills the
 * tween and restores scale 1.
 */
#include "game/ui/widgets/PopInEffect.h"

#include "engine/tween/Tween.h"

using namespace engine;

namespace game {

void PopInEffect::OnEnabled() {
    GetTransform().SetLocalScale(glm::vec3(0));
    TweenScale(*this, 1, seconds).SetDelay(delay).SetEase(Ease::OutBack).SetUnscaled();
}

void PopInEffect::OnDisabled() {
    KillTweens(*this);
    GetTransform().SetLocalScale(glm::vec3(1));
}

} // namespace game
