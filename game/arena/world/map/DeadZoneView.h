#pragma once
#include "engine/view/Renderer.h"

namespace arena {

/// The poison mist around the safe zone, and the line of light where it begins. The zone is a square around the object.
///
/// Material values: "_Color" of the mist, "_EdgeColor" of the line; "_Transition" from 1 down to 0 thickens the mist.
class DeadZoneView : public engine::Renderer {
public:
    float width = 1; // of the square, at scale 1
    REFLECT(DeadZoneView, width, sharedMaterial)

    /// From the middle to the edge, in metres.
    float HalfWidth() const;

    std::uint32_t Passes() const override { return In(engine::ViewPass::Marks) | In(engine::ViewPass::Lights); }
    float Reach() const override { return 1000; }
    void Draw(engine::WorldCanvas& canvas, engine::ViewPass pass) override;
};

} // namespace arena
