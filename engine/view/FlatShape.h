#pragma once
#include "engine/view/Renderer.h"

namespace engine {

/// A mark on the ground: where an attack is about to land, how far a skill reaches, whose feet these are.
/// It lies in the x-y plane of its object and is 1 long and wide, so the object's scale is its size: turned by 90
/// degrees about x, it lies on the ground and points forwards.
///
/// Material values: "_Color", "_Duration" (share that has filled up, 0 to 1), "_Angle" of a sector in degrees,
/// "_Opacity", "_MainTex_Scale" (its y is the number of chevrons on an arrow), "_Darts" (so many point away from the
/// middle: in place of a disc, the first straight ahead, or evenly over a sector, of which only the near part is
/// filled), "_Ground" (the width and depth of the ground from the world's origin on, at whose edge the mark ends).
class FlatShape : public Renderer {
public:
    enum class Shape { Disc, Ring, Sector, Rectangle, Arrow };

    Shape shape = Shape::Disc;
    bool startsAtObject = false; // rectangles and arrows: the object is at their near edge, not in their middle
    float rim = 5;               // canvas units; 0 has none
    bool isWarning = false;      // denser, so that it keeps its colour on any floor, and above all other marks
    REFLECT(FlatShape, shape, startsAtObject, rim, isWarning, sharedMaterial)

    std::uint32_t Passes() const override { return In(isWarning ? ViewPass::Shadows : ViewPass::Marks); }
    float Reach() const override;
    void Draw(WorldCanvas& canvas, ViewPass pass) override;
};
REFLECT_NAMED_ENUM(FlatShape::Shape, Disc, Ring, Sector, Rectangle, Arrow)

} // namespace engine
