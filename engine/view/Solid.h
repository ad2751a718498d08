#pragma once
#include "engine/ui/Fields.h"
#include "engine/view/Renderer.h"

namespace engine {

/// A thing that stands in a level: walls, props, pits. It fills a box of its size whose floor's middle is its object.
class Solid : public Renderer {
public:
    enum class Shape { Block, Crate, Barrel, Rock, Bush, Tree, Pillar, Crystal, Fence, Chest, Pit, Water };

    Shape shape = Shape::Block;
    glm::vec3 size{1, 0.85f, 1};  // metres
    Color color = Rgb(0xB3C0EE);  // of the lit side
    Color shade = Rgb(0x39437C);  // of the dark one
    Color accent = Rgb(0xFFC93C); // of fittings, fruit and glow
    REFLECT(Solid, shape, size, color, shade, accent)

    /// Material values: "_Alpha", and "_Fresnel_Active" with "_HighlightColor" as figures have them.
    std::uint32_t Passes() const override;
    float Reach() const override;
    void Draw(WorldCanvas& canvas, ViewPass pass) override;
};
REFLECT_NAMED_ENUM(Solid::Shape, Block, Crate, Barrel, Rock, Bush, Tree, Pillar, Crystal, Fence, Chest, Pit, Water)

} // namespace engine
