/*
 * Draws decorations as plain shapes on the canvas: soft glows, turning rays, a slanted shine, a
 * ribbon and scattered specks. Shapes are worked out anew at each draw from the area and the
 * fields, so no geometry is kept between frames. Rays alone read the clock; the shine moves as its
 * location is changed. The helpers share one sense of direction, with 0 degrees upwards and angles
 * growing clockwise.
 */
#include "engine/ui/Glow.h"

#include "engine/core/IdleClock.h"
#include "engine/draw/Canvas.h"
#include "engine/ui/Theme.h"

#include <cmath>
#include <glm/geometric.hpp>
#include <glm/trigonometric.hpp>

namespace engine {
namespace {

constexpr float shineSlant = 0.45f; // units to the left for each unit down

// A fading ray is drawn in pieces, each longer than the last by this factor: a single one, which begins in a point,
// would have jagged edges.
constexpr float rayPieceGrowth = 1.35f;
constexpr int rayPieces = 12;

glm::vec2 Heading(float degrees) {
    // Canvas y grows downwards, so the cosine is negated: 0 gives (0, -1) and 90 gives (1, 0).
    return {std::sin(glm::radians(degrees)), -std::cos(glm::radians(degrees))};
}

std::vector<glm::vec2> RoundedOutline(const Rect& area, float radius) {
    constexpr int cornerSteps = 6;
    // Limited to half the shorter side, or the corners would overlap.
    radius = std::min({radius, area.width / 2, area.height / 2});
    Rect inner = area.Inset(radius);
    // Clockwise from the upper right, to match the quarter turns below: corner 0 spans 0 to 90
    // degrees, corner 1 spans 90 to 180.
    const glm::vec2 centers[]{
        {inner.Right(), inner.y}, {inner.Right(), inner.Bottom()}, {inner.x, inner.Bottom()}, {inner.x, inner.y}};
    std::vector<glm::vec2> outline;
    for (int corner = 0; corner < 4; ++corner) {
        // Seven points round off a corner, 28 in all; without a radius one point per corner is
        // enough.
        for (int step = 0; step <= (radius > 0 ? cornerSteps : 0); ++step) {
            outline.push_back(centers[corner] + radius * Heading(90.0f * corner + 90.0f * step / cornerSteps));
        }
    }
    return outline;
}

/// Clips a convex polygon to the half-plane where `dot(point, normal) >= least`.
std::vector<glm::vec2> ClipPolygon(const std::vector<glm::vec2>& polygon, glm::vec2 normal, float least) {
    std::vector<glm::vec2> kept;
    for (std::size_t i = 0; i < polygon.size(); ++i) {
        glm::vec2 from = polygon[i];
        glm::vec2 to = polygon[(i + 1) % polygon.size()];
        float before = glm::dot(from, normal) - least;
        float after = glm::dot(to, normal) - least;
        if (before >= 0) kept.push_back(from);
        // The edge crosses the border, so the crossing is added: distances 3 and -1 put it at 3/4
        // of the way. A point right on the border gives a product of 0 and isn't added twice.
        if (before * after < 0) kept.push_back(glm::mix(from, to, before / (before - after)));
    }
    return kept;
}

} // namespace

void Glow::Draw(Canvas& canvas, const Rect& area) {
    Paint paint = ShownColor();
    canvas.FillSoft(area, radius, feather, isLight ? paint.Glowing() : paint);
}

void DrawFadingRay(Canvas& canvas, glm::vec2 center, float length, float fromDegrees, float toDegrees,
                   const Color& color) {
    const glm::vec2 way = length * Heading((fromDegrees + toDegrees) / 2);
    // The length of the arc at the tip, which serves as the width there; it shrinks evenly to
    // nothing at the centre.
    const float width = length * glm::radians(toDegrees - fromDegrees);
    const auto at = [&](float share) {
        return Canvas::TrailEnd{center + way * share, width * share, color.Faded(1 - share)};
    };
    float end = 1;
    for (int piece = 0; piece < rayPieces; ++piece) {
        // Goes inwards from the tip: 1, 0.74, 0.55 and so on to about 0.037, from where the last
        // piece reaches the centre.
        const float start = piece + 1 < rayPieces ? end / rayPieceGrowth : 0;
        canvas.Trail(at(start), at(end), 1);
        end = start;
    }
}

void Rays::Draw(Canvas& canvas, const Rect& area) {
    float length = std::min(area.width, area.height) / 2;
    // Avoids a division by zero when there are no rays. Twelve rays stand 30 degrees apart, and
    // `width` is the share of that which a ray covers.
    float step = 360.0f / static_cast<float>(std::max(count, 1));
    // The turn is cut to one circle before it becomes a float, so it stays precise however long
    // the clock has run.
    float turn = degrees + static_cast<float>(std::fmod(speed * idleClock->UnscaledNow(), 360));
    Color color = ShownColor();
    for (int ray = 0; ray < count; ++ray) {
        float from = turn + step * static_cast<float>(ray);
        if (fades) {
            DrawFadingRay(canvas, area.Center(), length, from, from + step * width, color);
        } else {
            canvas.FillSector(area.Center(), length, from, from + step * width, color);
        }
    }
}

void Shine::Draw(Canvas& canvas, const Rect& area) {
    if (location <= 0 || location >= 1) return;
    constexpr glm::vec2 across{1, shineSlant};
    // Measures places across the slant. The band starts one width before the upper left corner and
    // ends past the lower right: an area of 200 by 100 at the origin with width 40 goes from -40
    // to 245, so location 0.5 gives 102.5.
    float first = glm::dot({area.x, area.y}, across) - width;
    float start = glm::mix(first, glm::dot({area.Right(), area.Bottom()}, across), location);
    std::vector<glm::vec2> outline = RoundedOutline(area, radius);
    // A thin streak trails a broad one.
    for (glm::vec2 shares : {glm::vec2(0, 0.2f), glm::vec2(0.35f, 1)}) {
        glm::vec2 edges = start + width * shares;
        // The second clip turns both signs, which makes the far edge an upper limit.
        std::vector<glm::vec2> band = ClipPolygon(ClipPolygon(outline, across, edges.x), -across, -edges.y);
        // Fewer than three points enclose nothing, as when the band misses the outline.
        if (band.size() >= 3) canvas.FillConvex(band, ShownColor());
    }
}

void Ribbon::Draw(Canvas& canvas, const Rect& area) {
    BoxStyle box = theme->Box(style);
    box.radius = area.height * 0.12f;
    float tail = area.height * 0.62f; // how far the ends stand out behind the band
    float drop = area.height * 0.22f;
    Rect band{area.x + tail, area.y, area.width - 2 * tail, area.height};
    for (float side : {-1.0f, 1.0f}) {
        float outer = area.Center().x + side * area.width / 2;
        // The end reaches 1.7 tails inwards while the band begins after one, so 0.7 of a tail is
        // hidden behind it.
        float inner = outer - side * tail * 1.7f;
        float top = area.y + drop * 1.4f;
        float bottom = area.Bottom() + drop;
        const glm::vec2 end[]{{inner, top},
                              {outer, top},
                              {outer - side * tail * 0.42f, (top + bottom) / 2},
                              {outer, bottom},
                              {inner, bottom}};
        Paint cloth(Mix(box.bottom, box.lipColor, 0.45f).Faded(alpha), box.lipColor.Faded(alpha));
        // The notch at the third point makes this outline concave, so FillConvex wouldn't do.
        canvas.FillPolygon(end, cloth, {.top = top, .bottom = bottom});
        float fold = band.Bottom() - box.lip;
        // A darker triangle joins the band's lower edge to the end behind it, like cloth folded
        // back.
        canvas.FillConvex({{outer - side * tail, fold}, {inner, fold}, {inner, bottom}},
                          Mix(box.lipColor, Rgb(0), 0.45f).Faded(alpha));
    }
    // Comes last, so the band covers the inner parts of both ends.
    DrawBox(canvas, band, box, {}, ShownColor());
}

void Specks::Draw(Canvas& canvas, const Rect& area) {
    // Two steps without a common measure spread points evenly and without a pattern.
    constexpr glm::vec2 step{0.754878f, 0.569840f};
    // Counts from 1, as 0 would put a speck right in the corner. Places depend on the number
    // alone, so specks stand still from frame to frame.
    for (int speck = 1; speck <= count; ++speck) {
        glm::vec2 place = glm::fract(step * static_cast<float>(speck));
        // Sizes and strengths go round in fours: 0.5, 0.75, 1, 0.25. Smaller specks are fainter
        // too.
        float share = static_cast<float>(speck % 4 + 1) / 4;
        canvas.FillCircle({area.x + place.x * area.width, area.y + place.y * area.height}, size * share,
                          ShownColor().Faded(share));
    }
}

} // namespace engine
