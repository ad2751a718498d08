#pragma once
#include "engine/draw/Canvas.h"

#include <cstdint>
#include <memory>
#include <vector>

namespace engine {

class Bands;
class Workers;
struct PixelBuffer;

/// Draws frames with the processor alone: no display, no graphics card. Serves windows, screenshots and pictures that
/// a screen shows, such as heroes in menus. Only the bands of a target that differ from its last frame are redrawn.
/// One painter serves any number of targets; its atlas takes 16 MB.
class Painter {
public:
    Painter();
    ~Painter();

    /// Draws a whole picture, laid out in `units`. Not to be called from within its own `draw`.
    void Draw(Picture& target, const Canvas::Draw& draw, glm::vec2 units = Viewport::screenUnits);

    /// Draws into pixels that still hold the last frame, whose bands `lastBands` remembers; when it is empty, all is
    /// drawn. Returns the areas that changed.
    std::vector<PixelRect> Draw(const PixelBuffer& target, std::vector<std::uint64_t>& lastBands,
                                const Viewport& viewport, const Canvas::Draw& draw);

private:
    Canvas canvas;
    std::unique_ptr<Bands> bands;
    std::unique_ptr<Workers> workers;
};

} // namespace engine
