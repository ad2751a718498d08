/*
 * Projects points given in metres to places on a canvas and draws flat shapes there. Each shape
 * goes through At, which yields a place, a depth and a scale; lengths in metres are multiplied by
 * that scale, so things shrink with distance. Circles on the ground and limbs are first built as
 * outlines of corners, whose number follows their size on the canvas.
 */
#include "engine/view/WorldCanvas.h"

#include "engine/draw/Outlines.h"

#include "engine/draw/Canvas.h"

#include <algorithm>
#include <numbers>

namespace engine {
namespace {

/// As many corners as a circle of that size needs to look round.
int CornersOf(float radius) {
    // A radius of 100 canvas units gives 30 corners. The bounds keep tiny circles round at 12 and
    // cap large ones at 56.
    return std::clamp(static_cast<int>(8 + radius * 0.22f), 12, 56);
}

// Every corner is projected by itself, so the circle appears foreshortened as the ground does. The
// scale at the centre only decides the number of corners.
Corners CircleOnGround(const Projection& projection, const glm::vec3& center, float radius) {
    Corners corners;
    int count = CornersOf(projection.At(center).scale * radius);
    for (int i = 0; i < count; ++i) {
        float angle = static_cast<float>(i) * 2 * std::numbers::pi_v<float> / static_cast<float>(count);
        corners.Add(projection.At(center + glm::vec3(std::cos(angle), 0, std::sin(angle)) * radius).at);
    }
    return corners;
}

// Both ends are included, which makes one corner more than steps: a radius of 50 gives 11 steps
// and 12 corners. Limb needs the exact ends for its straight sides.
void AddArc(Corners& corners, glm::vec2 center, float radius, float from, float to) {
    int steps = std::clamp(static_cast<int>(3 + radius * 0.16f), 4, 20);
    for (int i = 0; i <= steps; ++i) {
        float angle = from + (to - from) * static_cast<float>(i) / static_cast<float>(steps);
        corners.Add(center + glm::vec2(std::cos(angle), std::sin(angle)) * radius);
    }
}

} // namespace

bool WorldCanvas::Shows(const glm::vec3& point, float reach) const {
    Projection::Spot spot = At(point);
    // Without a positive scale the place on the canvas means nothing, so only the depth decides:
    // the reach must extend to before the camera.
    if (spot.scale <= 0) return spot.depth + reach > 0;
    float margin = reach * spot.scale;
    return spot.at.x + margin > area.x && spot.at.x - margin < area.Right() && spot.at.y + margin > area.y &&
           spot.at.y - margin < area.Bottom();
}

// The corners must go round a convex shape, since they are filled as one.
void WorldCanvas::Fill(std::span<const glm::vec3> corners, const Paint& paint) {
    Corners places;
    for (const glm::vec3& corner : corners) places.Add(At(corner).at);
    canvas.FillConvex(places, paint);
}

void WorldCanvas::FillTile(const glm::vec3 (&corners)[4], const Color& color) {
    canvas.FillTile({At(corners[0]).at, At(corners[1]).at, At(corners[2]).at, At(corners[3]).at}, color);
}

void WorldCanvas::Stroke(std::span<const glm::vec3> points, float width, const Color& color, bool closed) {
    Corners places;
    for (const glm::vec3& point : points) places.Add(At(point).at);
    canvas.Polyline(places, width, color, closed);
}

// Stays a true circle on the canvas, sized by the scale at its centre alone.
void WorldCanvas::Ball(const glm::vec3& center, float radius, const Paint& paint) {
    Projection::Spot spot = At(center);
    canvas.FillCircle(spot.at, radius * spot.scale, paint);
}

void WorldCanvas::Glow(const glm::vec3& center, float radius, const Color& color) {
    Projection::Spot spot = At(center);
    canvas.Glow(spot.at, radius * spot.scale, color);
}

void WorldCanvas::Limb(const glm::vec3& from, float fromRadius, const glm::vec3& to, float toRadius,
                       const Paint& paint) {
    Projection::Spot start = At(from);
    Projection::Spot end = At(to);
    float startRadius = fromRadius * start.scale;
    float endRadius = toRadius * end.scale;
    glm::vec2 way = end.at - start.at;
    float length = glm::length(way);
    // One circle lies within the other, or nearly so, and the larger covers both. This also keeps
    // the quotient for acos below between -1 and 1 and avoids a division by zero when both ends
    // fall on one place.
    if (length <= std::abs(startRadius - endRadius) + 0.01f) {
        bool startIsLarger = startRadius > endRadius;
        return canvas.FillCircle(startIsLarger ? start.at : end.at, std::max(startRadius, endRadius), paint);
    }

    // The outline touches both circles where its straight sides are tangents.
    float direction = std::atan2(way.y, way.x);
    // The angle between the limb's direction and the points of touch. Radii of 30 and 10 at a
    // length of 40 give acos(0.5), 60 degrees: the start's arc then runs 240 degrees round its
    // back and the end's 120 degrees round its front. Both turn the same way, so the outline stays
    // convex.
    float half = std::acos((startRadius - endRadius) / length);
    Corners corners;
    AddArc(corners, start.at, startRadius, direction + half, direction - half + 2 * std::numbers::pi_v<float>);
    AddArc(corners, end.at, endRadius, direction - half, direction + half);
    canvas.FillConvex(corners, paint);
}

void WorldCanvas::Trail(const glm::vec3& head, float headWidth, const Color& headColor, const glm::vec3& tail,
                        float tailWidth, const Color& tailColor, float glow) {
    // Each end has its own scale, so a trail that leads away from the camera narrows even with
    // equal widths.
    Projection::Spot start = At(head);
    Projection::Spot end = At(tail);
    canvas.Trail({start.at, headWidth * start.scale, headColor}, {end.at, tailWidth * end.scale, tailColor}, glow);
}

void WorldCanvas::Disc(const glm::vec3& center, float radius, const Paint& paint) {
    canvas.FillConvex(CircleOnGround(projection, center, radius), paint);
}

void WorldCanvas::Ring(const glm::vec3& center, float radius, float width, const Color& color) {
    // The radius is in metres, but the width goes to the canvas unscaled and so is the same at any
    // distance.
    canvas.Polyline(CircleOnGround(projection, center, radius), width, color, true);
}

} // namespace engine
