/*
 * Lays out a centred row of stars and paints each as an ink outline with a lit or unlit face over
 * it.
 */
#include "game/widgets/kit/Stars.h"

#include "engine/ui/Theme.h"

#include <array>
#include <cmath>
#include <glm/trigonometric.hpp>

using namespace engine;

namespace game {

Color Stars::StyleColor() const {
    return theme->ColorOf("gold");
}

void Stars::Draw(Canvas& canvas, const Rect& area) {
    if (max <= 0) return;
    // The tighter side decides: in 200 by 40 with 5 stars, height allows 42 and width 40, so the
    // step is 40 and the radius 17.6.
    float step = std::min(area.height * 1.05f, area.width / static_cast<float>(max));
    float radius = step * 0.44f;
    Color lit = ShownColor();
    Paint unlit = theme->ColorOf("edge").Faded(alpha);
    for (int star = 0; star < max; ++star) {
        // The offsets balance around the centre: -2 to 2 steps for 5 stars, -1.5 to 1.5 for 4.
        glm::vec2 center = area.Center() + glm::vec2(step * (star - (max - 1) / 2.0f), radius * 0.1f);
        std::array<glm::vec2, 10> corners;
        for (std::size_t corner = 0; corner < corners.size(); ++corner) {
            float angle = glm::radians(36.0f * corner);
            // Even corners are the tips, the first pointing up; odd ones are the notches between
            // them.
            corners[corner] = center + glm::vec2(std::sin(angle), -std::cos(angle)) * radius * (corner % 2 ? 0.52f : 1);
        }
        canvas.FillPolygon(corners, theme->ColorOf("ink").Faded(alpha), {.grow = radius * 0.13f});
        canvas.FillPolygon(corners, star < count ? Paint(Mix(lit, Color{}.Faded(lit.a), 0.55f), lit) : unlit,
                           {.top = center.y - radius, .bottom = center.y + radius / 2});
    }
}

} // namespace game
