#include "engine/screens/Transition.h"

#include "engine/ui/UiGroup.h"
#include "engine/ui/UiRect.h"

namespace engine {

void TimedTransition::Animate(SceneObject& target, std::function<void()> whenFinished) {
    Reset(target);
    float from = isOut ? 1 : 0;
    Move(target, from);
    running = TweenValue(*this, from, 1 - from, seconds,
                         [this, moved = Ref<SceneObject>(&target)](float newShare) {
                             if (moved) Move(*moved, newShare);
                         })
                  .SetDelay(delay)
                  .SetEase(ease.value_or(UsualEase()))
                  .SetUnscaled()
                  .OnKill(std::move(whenFinished));
}

void TimedTransition::Reset(SceneObject& target) {
    running.OnKill(nullptr).Kill();
    if (share != 1) Move(target, 1);
}

void TimedTransition::Move(SceneObject& target, float newShare) {
    share = newShare;
    Show(target, share);
}

void FadeTransition::Show(SceneObject& target, float share) {
    target.GetOrAddComponent<UiGroup>().alpha = std::clamp(share, 0.0f, 1.0f);
}

void ScaleTransition::Show(SceneObject& target, float share) {
    target.GetTransform().SetLocalScale(glm::vec3(smallest + (1 - smallest) * share));
    target.GetOrAddComponent<UiGroup>().alpha = std::clamp(2 * share, 0.0f, 1.0f);
}

void SlideTransition::Show(SceneObject& target, float share) {
    UiRect* rect = target.rect;
    if (!rect) return;
    const glm::vec2 newShift = rect->Size() * from * (1 - share);
    rect->anchoredPosition += newShift - std::exchange(shift, newShift);
}

} // namespace engine
