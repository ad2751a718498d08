/*
 * Makes the corners of arcs, sectors, rounded rectangles and sweeps, in the units of the input.
 * The shapes are put together from `AddArc`, which walks a circle by angle, or from `OnSquare`,
 * which finds places on a rectangle's edge. `Corners` keeps 128 at most, so step counts have to
 * stay below that.
 */
#include "engine/draw/Outlines.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace engine {
namespace {

constexpr float quarter = 90;

// Both ends are included, so `steps` pieces give `steps + 1` corners; `steps` must not be 0, as it
// divides.
void AddArc(Corners& points, glm::vec2 center, float radius, float from, float to, int steps) {
    for (int i = 0; i <= steps; ++i) {
        points.Add(center + DirectionAt(from + (to - from) * static_cast<float>(i) / steps) * radius);
    }
}

/// Where the hand crosses the edge of a square around (0, 0) with sides of 2. Other rectangles stretch it, so that
/// their corners are always passed at the same angles.
glm::vec2 OnSquare(float degrees) {
    glm::vec2 hand = DirectionAt(degrees);
    // Scales the longer part to 1: at 45 degrees (0.71, -0.71) becomes (1, -1).
    return hand / std::max(std::abs(hand.x), std::abs(hand.y));
}

} // namespace

glm::vec2 DirectionAt(float degrees) {
    float angle = degrees * std::numbers::pi_v<float> / 180;
    return {std::sin(angle), -std::cos(angle)};
}

Corners ArcPoints(glm::vec2 center, float radius, float fromDegrees, float toDegrees, int steps) {
    Corners points;
    AddArc(points, center, radius, fromDegrees, toDegrees, steps);
    return points;
}

Corners SectorPoints(glm::vec2 center, float radius, float fromDegrees, float toDegrees, int steps) {
    Corners points;
    points.Add(center);
    AddArc(points, center, radius, fromDegrees, toDegrees, steps);
    return points;
}

Corners RoundedPoints(const Rect& area, float radius, int stepsPerCorner) {
    // Without a radius each corner is one point instead of several on the same spot.
    if (radius <= 0) stepsPerCorner = 0;
    Corners points;
    Rect centers = area.Inset(std::max(radius, 0.0f));
    auto add = [&](float x, float y, float from) {
        if (stepsPerCorner == 0) return points.Add({x, y});
        AddArc(points, {x, y}, radius, from, from + quarter, stepsPerCorner);
    };
    add(centers.x, centers.y, 270);
    add(centers.Right(), centers.y, 0);
    add(centers.Right(), centers.Bottom(), 90);
    add(centers.x, centers.Bottom(), 180);
    return points;
}

Corners SweepPoints(const Rect& area, float fromDegrees, float toDegrees) {
    glm::vec2 half{area.width / 2, area.height / 2};
    Corners points;
    points.Add(area.Center());
    auto add = [&](float degrees) { points.Add(area.Center() + OnSquare(degrees) * half); };
    add(fromDegrees);
    // The first corner angle strictly after the start, so that none is added twice: 0 gives 45,
    // and 45 gives 135.
    float nextCorner = std::floor((fromDegrees - quarter / 2) / quarter + 1) * quarter + quarter / 2;
    for (float corner = nextCorner; corner < toDegrees; corner += quarter) add(corner);
    add(toDegrees);
    return points;
}

} // namespace engine
