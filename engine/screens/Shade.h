#pragma once
#include "engine/core/Event.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/PointerEvents.h"

namespace engine {

/// Darkens what lies behind a popup and keeps taps from it.
class Shade final : public Visual, public IPointerClick {
public:
    Event<> onClick;

    /// Below another object, filling the window.
    static Shade& Create(SceneObject& parent);

    void FadeIn();
    /// Switches its object off at the end.
    void FadeOut();

    bool HearsPointers() const override { return true; }
    void Draw(Canvas& canvas, const Rect& area) override;
    void OnPointerClick(const Pointer&) override { onClick.Post(); }

private:
    void FadeTo(float goal);
    float strength = 0;
};

} // namespace engine
