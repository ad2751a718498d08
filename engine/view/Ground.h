#pragma once
#include "engine/draw/Rect.h"
#include "engine/view/Renderer.h"

namespace engine {

/// The floor of a level. It lies in the x-y plane of its object and is as large as the object's scale; turned by 90
/// degrees about x it lies flat.
///
/// Material colours: "_Color" far away and "_NearColor" in front. What lies on it is left out without its colour:
/// "_TileColor" of every other square metre, "_JointColor" between flagstones, "_PathColor" of a trail down the middle.
/// The numbers "_Patches", "_Cracks", "_Ripples", "_Grass", "_Flowers" and "_Stones" say on which share of the ground
/// these are found; their colours are "_PatchColor", "_CrackColor" and so on.
class Ground : public Renderer {
public:
    REFLECT(Ground, sharedMaterial)

    /// What it covers: x and z of the world.
    Rect Area() const;

    std::uint32_t Passes() const override { return In(ViewPass::Floor); }
    float Reach() const override;
    void Draw(WorldCanvas& canvas, ViewPass pass) override;
};

} // namespace engine
