#pragma once
#include "engine/view/Renderer.h"

namespace engine {

/// The floor of a level. It lies in the x-y plane of its object and is as large as the object's scale; turned by 90
/// degrees about x it lies flat.
///
/// Material values: "_Color" far away and "_NearColor" in front, "_TileColor", "_EdgeColor" of the slab's side;
/// "_Grass" and "_Stones" say how much of either grows there, 0 to 1.
class Ground : public Renderer {
public:
    REFLECT(Ground, sharedMaterial)
    std::uint32_t Passes() const override { return In(ViewPass::Floor); }
    float Reach() const override;
    void Draw(WorldCanvas& canvas, ViewPass pass) override;

private:
    void DrawTiles(WorldCanvas& canvas, const Color& color) const;
    void DrawDetails(WorldCanvas& canvas, float grass, float stones, const Color& color) const;
};

} // namespace engine
