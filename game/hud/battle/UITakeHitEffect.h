#pragma once
#include "engine/tween/Tween.h"
#include "engine/ui/Image.h"

namespace game {

/// The red flash at the screen's edge when the player's hero is hit. It tells how bad things are.
class UITakeHitEffect final : public engine::Component {
public:
    engine::Ref<engine::Graphic> bloodScreen;
    REFLECT(UITakeHitEffect, bloodScreen)

    /// The less health is left, as a share of all, the stronger the flash. One that is running goes on as it is.
    void Play(float healthLeft);

    void OnCreated() override { bloodScreen->alpha = 0; }

private:
    engine::Sequence playVfxSequence;
};

/// A colour that comes in from the edges of its rectangle and leaves the middle clear.
class EdgeVignette final : public engine::Graphic {
public:
    float depth = 220; // units
    REFLECT_DERIVED(EdgeVignette, Graphic, depth)

    void Draw(engine::Canvas& canvas, const engine::Rect& area) override;
    bool HearsPointers() const override { return false; }
};

} // namespace game
