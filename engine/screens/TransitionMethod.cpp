#include "engine/screens/TransitionMethod.h"

#include "engine/tween/Tween.h"
#include "engine/ui/Button.h"

namespace engine {

void TransitionState::Register(TransitionState& state, Component& target, float seconds) {
    // Held by the tween, so that a state also returns to its pool when its target goes.
    std::shared_ptr<TransitionState> running(&state, [](TransitionState* ended) { ended->Despawn(); });
    TweenValue(target, 0.0f, 1.0f, seconds, [running](float progress) { running->UpdateWithTarget(progress); })
        .SetEase(Ease::Linear)
        .SetUnscaled()
        .OnStart([running] { running->BeginWithTarget(); });
}

void TransitionList::OnCreated() {
    if (auto* button = GetComponent<Button>()) button->onClick.Add(this, &TransitionList::Play);
}

void TransitionList::OnEnabled() {
    if (!GetComponent<Button>()) Play();
}

void TransitionList::Play() {
    for (auto& method : methods) {
        if (method) method->Register();
    }
}

} // namespace engine
