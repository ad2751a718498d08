/*
 * Turns rectangles, discs, polygons, lines and glows into triangles in the mesher's list. Colours
 * are packed first, which the mesher needs for its vertices. Upright rounded shapes of moderate
 * size are put together from corner masks in the atlas; turned or larger ones become outlines that
 * the mesher fills or strokes, or rings of triangles where the edge is soft. Several shapes hand
 * over to a simpler one, so a rectangle, a large disc and a stroked circle all end in the rounded
 * methods.
 */
#include "engine/draw/Canvas.h"
#include "engine/draw/Masks.h"
#include "engine/draw/Mesher.h"
#include "engine/draw/Outlines.h"

#include <algorithm>
#include <cmath>

namespace engine {
namespace {

constexpr float largestDot = 24;     // pixels of radius; larger discs are rounded boxes
constexpr float largestCorner = 160; // pixels; larger masks would crowd the atlas

/// The colour of a paint at any point of the area that it fills.
auto Gradient(const Rect& area, const ShapeFill& shade) {
    // The area and the shade are captured by value, so the result may outlive both arguments. With
    // y 10 and height 40, a point at y 20 gets the colour a quarter of the way down.
    return [=](glm::vec2 point) { return shade.At((point.y - area.y) / area.height); };
}

// Half the shorter side is the limit, since two corners share each side: 30 on a 100 by 40 area
// becomes 20. The inner maximum keeps the upper bound from falling below zero, which std::clamp
// doesn't allow.
float FittingRadius(const Rect& area, float radius) {
    return std::clamp(radius, 0.0f, std::max(std::min(area.width, area.height) / 2, 0.0f));
}

// Replaces the mesher's outline point by point; the caller then fills or strokes it.
void SetOutline(Mesher& mesher, std::span<const glm::vec2> points, const auto& colorAt) {
    mesher.BeginOutline();
    for (glm::vec2 point : points) mesher.AddToOutline(point, colorAt(point));
}

void SetOutline(Mesher& mesher, std::span<const glm::vec2> points, PackedColor color) {
    SetOutline(mesher, points, [&](glm::vec2) { return color; });
}

/// A soft rounded rectangle as rings of triangles, for sizes and turns that masks don't serve.
void AddSoftRings(Mesher& mesher, const Rect& area, float radius, float reach, const ShapeFill& shade) {
    // Colours run straight between vertices, so several rings are needed to follow the curve of
    // the soft edge.
    constexpr std::uint32_t rings = 6;
    auto colorAt = Gradient(area, shade);
    // A blurred edge may be coarse; large triangles fill quicker.
    int steps = std::max(4, std::min(static_cast<int>(4 * std::sqrt(radius / reach)), mesher.StepsFor(radius, 90)));
    // Both loops take the same number of steps, because they are joined point by point below. The
    // tiny minimum keeps the inner radius above zero when the reach uses up the whole radius.
    Corners inner = RoundedPoints(area.Inset(reach), std::max(radius - reach, 1e-3f), steps);
    Corners outer = RoundedPoints(area.Inset(-reach), radius + reach, steps);

    DrawList& list = mesher.list;
    auto first = static_cast<std::uint32_t>(list.vertices.size());
    auto spokes = static_cast<std::uint32_t>(outer.Count());
    for (std::uint32_t spoke = 0; spoke < spokes; ++spoke) {
        for (std::uint32_t ring = 0; ring <= rings; ++ring) {
            // From 0 on the inner loop to 1 on the outer one. Ring 3 of 6 lies on the shape's
            // nominal edge, as both loops are equally far from it.
            float share = static_cast<float>(ring) / rings;
            glm::vec2 point = inner[spoke] + (outer[spoke] - inner[spoke]) * share;
            mesher.AddVertex(point, ShapeFill(PackedColor(), colorAt(point)).At(SoftEdge(share)));
        }
    }
    // A spoke owns rings + 1 = 7 vertices in a row, so spoke 2, ring 3 is first + 17. The
    // remainder leads the last spoke back to the first and closes the loop.
    auto at = [&](std::uint32_t spoke, std::uint32_t ring) { return first + (spoke % spokes) * (rings + 1) + ring; };
    for (std::uint32_t spoke = 0; spoke < spokes; ++spoke) {
        for (std::uint32_t ring = 0; ring < rings; ++ring) {
            list.AddQuad(at(spoke, ring), at(spoke, ring + 1), at(spoke + 1, ring + 1), at(spoke + 1, ring));
        }
    }
    // The middle is a fan from the first inner point. That works because the inner loop is convex.
    for (std::uint32_t spoke = 1; spoke + 1 < spokes; ++spoke) {
        list.AddTriangle(at(0, 0), at(spoke, 0), at(spoke + 1, 0));
    }
}

} // namespace

void Canvas::FillRect(const Rect& area, const Paint& paint) {
    FillRounded(area, 0, paint);
}

void Canvas::FillRounded(const Rect& area, float radius, const Paint& paint) {
    if (!Shows(area)) return;
    ShapeFill shade = mesher->Pack(paint);
    radius = FittingRadius(area, radius);
    // Square corners need no mask here, so the snapped box is enough.
    if (radius <= 0 && mesher->IsAligned()) return mesher->AddBox(mesher->Snap(area), shade);
    float pixels = radius * mesher->PixelsPerUnit();
    // Corner masks can't be turned, and large ones take too much room, so these cases go through
    // an outline instead.
    if (!mesher->IsUpright() || pixels > largestCorner) {
        SetOutline(*mesher, RoundedPoints(area, radius, mesher->StepsFor(radius, 90)), Gradient(area, shade));
        return mesher->FillOutline();
    }
    Box box = mesher->Snap(area);
    // Snapping can change the size a little, so the radius is fitted again in pixels: a box 9 by 5
    // allows at most 2.5. A rounding below 0.75 is dropped.
    pixels = std::min({pixels, box.Width() / 2, box.Height() / 2});
    if (pixels < 0.75f) return mesher->AddBox(box, shade);
    const AtlasCell& corner = FindCorner(mesher->atlas, pixels);
    // The cross fills what the four corners leave free, so both must use the same corner width.
    mesher->AddCross(box, shade, corner.width);
    mesher->AddCorners(box, shade, corner);
}

// The feather lies half inside and half outside the nominal edge, which is why the test for
// visibility uses an enlarged area.
void Canvas::FillSoft(const Rect& area, float radius, float feather, const Paint& paint) {
    float reach = feather / 2;
    if (!Shows(area.Inset(-reach))) return;
    ShapeFill shade = mesher->Pack(paint);
    // The radius must be at least the reach, or the inner end of the fade would pass the corner's
    // centre. On a 40 by 20 area, radius 2 and feather 30 give reach 15; the radius is raised to
    // 15, fitted to 10, and the reach then falls to 10 too.
    radius = FittingRadius(area, std::max(radius, reach));
    reach = std::min(reach, radius);
    float scale = mesher->PixelsPerUnit();
    if (!mesher->IsUpright() || (radius + reach) * scale > largestCorner) {
        return AddSoftRings(*mesher, area, radius, reach, shade);
    }
    Box box = mesher->Snap(area);
    // Whole pixels, at least one, so that growing the snapped box doesn't move it off the pixel
    // grid. The mask is made for the same margin.
    float outside = std::max(1.0f, std::round(reach * scale));
    box = {box.left - outside, box.top - outside, box.right + outside, box.bottom + outside};
    const AtlasCell& corner = FindSoftCorner(mesher->atlas, radius * scale, static_cast<int>(outside));
    mesher->AddSoftEdges(box, shade, corner);
    mesher->AddCorners(box, shade, corner);
}

void Canvas::FillCircle(glm::vec2 center, float radius, const Paint& paint) {
    float pixels = radius * mesher->PixelsPerUnit();
    // A dot takes a single colour, so gradients go the longer way. At 2 pixels per unit a radius
    // of 10 is a dot of 20 pixels; at 3 it is 30 and becomes a rounded box whose corners meet.
    if (paint.top == paint.bottom && pixels < largestDot) {
        return mesher->AddDot(center, mesher->Pack(paint).top, FindDot(mesher->atlas, pixels));
    }
    FillRounded(Rect::Around(center, radius * 2, radius * 2), radius, paint);
}

void Canvas::Glow(glm::vec2 center, float radius, const Color& color) {
    mesher->AddDot(center, mesher->Pack(color, 1), FindGlow(mesher->atlas, radius * mesher->PixelsPerUnit()));
}

void Canvas::Haze(glm::vec2 center, glm::vec2 radii, float solid, const Color& color, float glow) {
    const std::uint32_t spokes = radii.x * mesher->PixelsPerUnit() < 30 ? 10 : 20;
    PackedColor packed = mesher->Pack(color, glow);
    // The centre comes first, then an inner and an outer vertex for each spoke. The indices below
    // count on that order without gaps.
    std::uint32_t middle = mesher->AddVertex(center, packed);
    for (std::uint32_t i = 0; i < spokes; ++i) {
        glm::vec2 spoke = DirectionAt(static_cast<float>(i) * 360 / static_cast<float>(spokes)) * radii;
        mesher->AddVertex(center + spoke * solid, packed);
        // The outer vertex is clear, so the fade comes from the blending of colours across the
        // quad.
        mesher->AddVertex(center + spoke, {});
    }
    for (std::uint32_t i = 0; i < spokes; ++i) {
        std::uint32_t inner = middle + 1 + 2 * i;
        std::uint32_t next = middle + 1 + 2 * ((i + 1) % spokes);
        // With a solid share of 0 the inner points all fall on the centre, and these triangles
        // would have no area.
        if (solid > 0) mesher->list.AddTriangle(middle, inner, next);
        mesher->list.AddQuad(inner, inner + 1, next + 1, next);
    }
}

void Canvas::FillEllipse(glm::vec2 center, glm::vec2 radii, const Paint& paint, float degrees) {
    if (radii.x <= 0 || radii.y <= 0) return;
    // Restores the placement on every way out, including the return when nothing shows.
    auto restore = Save();
    Move(center);
    Turn(degrees);
    // Scaling comes last so that it acts on the circle's own axes; before the turn it would skew
    // the ellipse. The gradient is set in the same local square and so turns along.
    Scale(radii);
    Rect area{-1, -1, 2, 2};
    if (!Shows(area)) return;
    SetOutline(*mesher, ArcPoints({}, 1, 0, 360, mesher->StepsFor(1, 360)), Gradient(area, mesher->Pack(paint)));
    mesher->FillOutline();
}

void Canvas::FillSector(glm::vec2 center, float radius, float fromDegrees, float toDegrees, const Paint& paint) {
    // A whole turn has no straight sides left, so the disc replaces it. An empty or backward span
    // draws nothing.
    if (toDegrees - fromDegrees >= 360) return FillCircle(center, radius, paint);
    Rect area = Rect::Around(center, radius * 2, radius * 2);
    if (toDegrees <= fromDegrees || !Shows(area)) return;
    int steps = mesher->StepsFor(radius, toDegrees - fromDegrees);
    // The gradient spans the whole disc, so a sector keeps its colours while its angles change.
    SetOutline(*mesher, SectorPoints(center, radius, fromDegrees, toDegrees, steps),
               Gradient(area, mesher->Pack(paint)));
    // Beyond half a turn a sector is no longer convex, so it is filled as a fan.
    mesher->FillFan();
}

void Canvas::FillSweep(const Rect& area, float fromDegrees, float toDegrees, const Paint& paint) {
    if (toDegrees - fromDegrees >= 360) return FillRect(area, paint);
    if (toDegrees <= fromDegrees || !Shows(area)) return;
    SetOutline(*mesher, SweepPoints(area, fromDegrees, toDegrees), Gradient(area, mesher->Pack(paint)));
    mesher->FillFan();
}

void Canvas::FillConvex(std::span<const glm::vec2> corners, const Paint& paint) {
    if (corners.empty()) return;
    // The paint runs from the highest to the lowest corner. An empty span has to be turned away
    // first, as minmax needs at least one element.
    auto [top, bottom] = std::ranges::minmax(corners, {}, &glm::vec2::y);
    FillPolygon(corners, paint, {.top = top.y, .bottom = bottom.y, .isConvex = true});
}

void Canvas::FillPolygon(std::span<const glm::vec2> corners, const Paint& paint, const PolygonStyle& style) {
    mesher->SetOutline(corners, mesher->Pack(paint), style.top, style.bottom);
    // The style gives its growth in units, while the mesher wants pixels.
    float grow = style.grow == 0 ? 0 : style.grow * mesher->PixelsPerUnit();
    style.isConvex ? mesher->FillOutline(grow) : mesher->FillConcave(grow);
}

void Canvas::FillTile(const glm::vec2 (&corners)[4], const Color& color) {
    PackedColor packed = mesher->Pack(color);
    std::uint32_t first = mesher->AddVertex(corners[0], packed);
    for (int i = 1; i < 4; ++i) mesher->AddVertex(corners[i], packed);
    // The corners must go round the tile in order, as the quad joins them one after another.
    mesher->list.AddQuad(first, first + 1, first + 2, first + 3);
}

void Canvas::StrokeRounded(const Rect& area, float radius, float width, const Color& color) {
    if (!Shows(area)) return;
    float scale = mesher->PixelsPerUnit();
    radius = FittingRadius(area, radius);
    PackedColor packed = mesher->Pack(color);
    if (!mesher->IsUpright() || radius * scale > largestCorner / 2) {
        float middle = std::max(radius - width / 2, 0.0f);
        // The stroke is centred on its outline, so the outline moves in by half the width to keep
        // the line inside the area: radius 10 and width 4 give an inset of 2 and a radius of 8.
        SetOutline(*mesher, RoundedPoints(area.Inset(width / 2), middle, mesher->StepsFor(middle, 90)), packed);
        return mesher->StrokeOutline(width * scale, packed, true);
    }
    Box box = mesher->Snap(area);
    // Whole pixels from the edge to the middle. Below one there is no room for a hole, and the box
    // is filled.
    float half = std::floor(std::min(box.Width(), box.Height()) / 2);
    if (half < 1) return mesher->AddBox(box, packed);
    // At least one pixel, so thin borders don't vanish, and at most half the box, so opposite
    // sides don't overlap: in a box 9 pixels high, a border of 6 becomes 4.
    float pixels = std::clamp(std::round(width * scale), 1.0f, half);
    const AtlasCell& corner = FindBorderCorner(mesher->atlas, std::min(radius * scale, half), static_cast<int>(pixels));
    mesher->AddBorder(box, packed, corner.width, pixels);
    mesher->AddCorners(box, packed, corner);
}

void Canvas::StrokeCircle(glm::vec2 center, float radius, float width, const Color& color) {
    StrokeRounded(Rect::Around(center, radius * 2, radius * 2), radius, width, color);
}

void Canvas::StrokeArc(glm::vec2 center, float radius, float fromDegrees, float toDegrees, float width,
                       const Color& color) {
    // More than a full turn would draw over itself, which shows with translucent colours.
    toDegrees = std::min(toDegrees, fromDegrees + 360);
    if (toDegrees <= fromDegrees) return;
    float middle = std::max(radius - width / 2, 0.0f);
    int steps = mesher->StepsFor(middle, toDegrees - fromDegrees);
    Polyline(ArcPoints(center, middle, fromDegrees, toDegrees, steps), width, color);
}

void Canvas::Line(glm::vec2 from, glm::vec2 to, float width, const Color& color) {
    const glm::vec2 ends[] = {from, to};
    Polyline(ends, width, color);
}

void Canvas::Polyline(std::span<const glm::vec2> points, float width, const Color& color, bool closed) {
    PackedColor packed = mesher->Pack(color);
    SetOutline(*mesher, points, packed);
    mesher->StrokeOutline(width * mesher->PixelsPerUnit(), packed, closed);
}

void Canvas::Trail(const TrailEnd& head, const TrailEnd& tail, float glow) {
    glm::vec2 along = tail.place - head.place;
    float length = std::sqrt(along.x * along.x + along.y * along.y);
    // Two ends in the same place give no direction, and the division below needs a length.
    if (length <= 0) return;
    glm::vec2 across{-along.y / length, along.x / length};
    // Half a pixel added on both sides, so that even an end of width 0 keeps some breadth.
    float rim = 0.5f / mesher->PixelsPerUnit();
    auto addEnd = [&](const TrailEnd& end) {
        glm::vec2 side = across * (end.width / 2 + rim);
        // Clear side, coloured middle, clear side: the quads below use this order as first, first
        // + 1 and first + 2.
        std::uint32_t first = mesher->AddVertex(end.place + side, {});
        mesher->AddVertex(end.place, mesher->Pack(end.color, glow));
        mesher->AddVertex(end.place - side, {});
        return first;
    };
    std::uint32_t from = addEnd(head);
    std::uint32_t to = addEnd(tail);
    // Both are split from the head's middle, so that the halves mirror each other.
    mesher->list.AddQuad(from + 1, to + 1, to, from);
    mesher->list.AddQuad(from + 1, from + 2, to + 2, to + 1);
}

} // namespace engine
