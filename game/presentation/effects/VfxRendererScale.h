#pragma once
#include "engine/assets/Reference.h"
#include "engine/core/SceneObject.h"
#include "engine/effects/Lines.h"

namespace game {

/// Keeps the width of a line or trail in step with the scale of its effect, when it starts and at `UpdateScale`.
template <class StripeRenderer>
class VfxRendererScale : public engine::Component {
public:
    engine::Ref<engine::SceneObject> parent; // whose local scale on x counts
    engine::Ref<StripeRenderer> renderer;
    float originStartWidth = 0; // metres at scale 1
    float originEndWidth = 0;

    void UpdateScale() {
        if (!parent || !renderer) return;
        float scale = parent->GetTransform().LocalScale().x;
        renderer->stripe.startWidth = scale * originStartWidth;
        renderer->stripe.endWidth = scale * originEndWidth;
    }

    void OnStarted() override { UpdateScale(); }
};

struct VfxLineRendererScale final : VfxRendererScale<engine::LineRenderer> {
    REFLECT(VfxLineRendererScale, parent, renderer, originStartWidth, originEndWidth)
};

struct VfxTrailRendererScale final : VfxRendererScale<engine::TrailRenderer> {
    REFLECT(VfxTrailRendererScale, parent, renderer, originStartWidth, originEndWidth)
};

} // namespace game
