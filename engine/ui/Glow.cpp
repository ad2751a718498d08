#include "engine/ui/Glow.h"

#include "engine/draw/Canvas.h"

#include <cmath>

namespace engine {

void Glow::Draw(Canvas& canvas, const Rect& area) {
    Paint paint = ShownColor();
    canvas.FillSoft(area, radius, feather, isLight ? paint.Glowing() : paint);
}

void Rays::Draw(Canvas& canvas, const Rect& area) {
    float length = std::min(area.width, area.height) / 2;
    float step = 360.0f / static_cast<float>(std::max(count, 1));
    for (int ray = 0; ray < count; ++ray) {
        float from = degrees + step * static_cast<float>(ray);
        canvas.FillSector(area.Center(), length, from, from + step * width, ShownColor());
    }
}

void Specks::Draw(Canvas& canvas, const Rect& area) {
    // Two steps without a common measure spread points evenly and without a pattern.
    constexpr glm::vec2 step{0.754878f, 0.569840f};
    for (int speck = 1; speck <= count; ++speck) {
        glm::vec2 place = glm::fract(step * static_cast<float>(speck));
        float share = static_cast<float>(speck % 4 + 1) / 4;
        canvas.FillCircle({area.x + place.x * area.width, area.y + place.y * area.height}, size * share,
                          ShownColor().Faded(share));
    }
}

} // namespace engine
