#pragma once
#include "engine/view/Renderer.h"

#include <vector>

namespace engine {

/// One square metre of a pit, pool or road. It runs on into the cells that it joins, and has a rounded bank elsewhere.
///
/// Material values: "_Color" within the "_BankColor"; "_CliffColor" of the far side, of which "_Depth" metres show;
/// "_StoneColor" of a pavement; "_GlintColor" of streaks that sway by "_Drift" metres; "_Luminous" 1 for what shines by
/// itself. All but the stones and the glints must be opaque.
class GroundTile : public Renderer {
public:
    /// As its object is turned:   0 1 2   ahead
    ///                            3   4
    ///                            5 6 7
    std::vector<int> joins;
    REFLECT(GroundTile, joins, sharedMaterial)

    /// Whether it joins the cell that lies so many steps along the world's x and z.
    bool Joins(float x, float z) const;

    std::uint32_t Passes() const override { return In(ViewPass::Inlays); }
    void Draw(WorldCanvas& canvas, ViewPass pass) override;

private:
    struct Coat;
    void Fill(WorldCanvas& canvas, const Coat& coat) const;
    void Pave(WorldCanvas& canvas, const Color& color) const;
};

} // namespace engine
