/*
 * Draws the filled share of a disc or ring, centred in its area and as large as the shorter side
 * allows.
 */
#include "engine/ui/Dial.h"

#include "engine/draw/Canvas.h"

#include <algorithm>

namespace engine {

void Dial::Draw(Canvas& canvas, const Rect& area) {
    if (fill <= 0 || alpha <= 0) return;
    const float outer = std::min(area.width, area.height) / 2;
    const float degrees = 360 * std::min(fill, 1.0f);
    // A quarter filled backwards covers 270 to 360 degrees, so it still touches the top.
    const float from = fillsBackwards ? 360 - degrees : 0;
    if (thickness <= 0) return canvas.FillSector(area.Center(), outer, from, from + degrees, ShownColor());
    // The stroke lies half on either side of its radius: outer 50 and thickness 10 give 45.
    canvas.StrokeArc(area.Center(), outer - thickness / 2, from, from + degrees, thickness, ShownColor());
}

} // namespace engine
