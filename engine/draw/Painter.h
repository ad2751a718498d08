#pragma once
#include "engine/draw/Canvas.h"

#include <cstdint>
#include <memory>
#include <vector>

namespace engine {

class Picture;
class Workers;

/// Somebody else's pixels, opaque or with alpha multiplied in.
struct PixelBuffer {
    std::uint32_t* pixels = nullptr;
    PixelSize size;
    int stride = 0; // pixels from one row to the next
};

/// Draws frames with the processor alone: no display, no graphics card. Serves windows, screenshots and pictures that
/// a screen shows, such as heroes in menus. Redraws only the bands of a target that differ from its last frame.
class Painter {
public:
    Painter();
    ~Painter();

    /// Draws a picture of its own, laid out in `units`. Must not be called from within its own `draw`.
    void Draw(Picture& target, const Canvas::Draw& draw, glm::vec2 units = Viewport::screenUnits);

    /// Draws into a buffer that still holds the last frame, whose bands are remembered in `lastBands`; empty redraws
    /// all. Returns the areas that changed.
    std::vector<PixelRect> Draw(PixelBuffer target, std::vector<std::uint64_t>& lastBands, const Viewport& viewport,
                                const Canvas::Draw& draw);

private:
    Canvas canvas;
    std::unique_ptr<Workers> workers;
};

} // namespace engine
