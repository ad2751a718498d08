#pragma once
#include "engine/tween/Tween.h"
#include "engine/ui/Glow.h"

namespace game {

/// Sweeps a shine over a widget. The tweens end with the effect and go on while the game is paused.
class SpecialExtensionShinyEffect {
public:
    static engine::Tween TriggerShinyEffect(engine::Shine& effect, float seconds = 1.5f);
    /// Sweeps again and again, with a second's rest before and after each sweep.
    static engine::Sequence LoopShinyEffect(engine::Shine& effect, float seconds = 1.5f);
};

/// Keeps the `Shine` on its object sweeping while it is shown.
class ShineLoop final : public engine::Component {
public:
    float seconds = 0.9f; // of one sweep
    REFLECT(ShineLoop, seconds)

    void OnEnabled() override;
    void OnDisabled() override { loop.Kill(); }

private:
    engine::Tween loop;
};

} // namespace game
