/*
 * Moves a shine's `location` from 0 to 1 at an even pace, once or in an endless sequence that
 * `ShineLoop` starts and kills.
 */
#include "game/widgets/kit/SpecialExtensionShinyEffect.h"

using namespace engine;

namespace game {

Tween SpecialExtensionShinyEffect::TriggerShinyEffect(Shine& effect, float seconds) {
    // In a loop this runs while the sequence is built, so the first rest already shows the start.
    effect.location = 0;
    auto move = [&effect](float location) { effect.location = location; };
    return TweenValue(effect, 0.0f, 1, seconds, move).SetEase(Ease::Linear).SetUnscaled();
}

Sequence SpecialExtensionShinyEffect::LoopShinyEffect(Shine& effect, float seconds) {
    constexpr float restSeconds = 1;
    Sequence loop = StartSequence(effect);
    // The two rests meet between sweeps: at 1.5 seconds a sweep, a round takes 3.5.
    loop.AppendInterval(restSeconds).Append(TriggerShinyEffect(effect, seconds)).AppendInterval(restSeconds);
    loop.SetLoops(Tween::endless).SetUnscaled().SetIdle();
    return loop;
}

void ShineLoop::OnEnabled() {
    if (auto* shine = GetComponent<Shine>()) loop = SpecialExtensionShinyEffect::LoopShinyEffect(*shine, seconds);
}

} // namespace game
