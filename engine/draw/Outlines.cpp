#include "engine/draw/Outlines.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace engine {
namespace {

constexpr float quarter = 90;

void AddArc(std::vector<glm::vec2>& points, glm::vec2 center, float radius, float from, float to, int steps) {
    for (int i = 0; i <= steps; ++i) {
        points.push_back(center + DirectionAt(from + (to - from) * static_cast<float>(i) / steps) * radius);
    }
}

/// Where the hand crosses the edge of a square around (0, 0) with sides of 2. Other rectangles stretch it, so that
/// their corners are always passed at the same angles.
glm::vec2 OnSquare(float degrees) {
    glm::vec2 hand = DirectionAt(degrees);
    return hand / std::max(std::abs(hand.x), std::abs(hand.y));
}

} // namespace

glm::vec2 DirectionAt(float degrees) {
    float angle = degrees * std::numbers::pi_v<float> / 180;
    return {std::sin(angle), -std::cos(angle)};
}

std::vector<glm::vec2> ArcPoints(glm::vec2 center, float radius, float fromDegrees, float toDegrees, int steps) {
    std::vector<glm::vec2> points;
    points.reserve(static_cast<std::size_t>(steps) + 2);
    AddArc(points, center, radius, fromDegrees, toDegrees, steps);
    return points;
}

std::vector<glm::vec2> RoundedPoints(const Rect& area, float radius, int stepsPerCorner) {
    if (radius <= 0) stepsPerCorner = 0;
    std::vector<glm::vec2> points;
    points.reserve(4 * (static_cast<std::size_t>(stepsPerCorner) + 1));
    Rect centers = area.Inset(std::max(radius, 0.0f));
    auto add = [&](float x, float y, float from) {
        if (stepsPerCorner == 0) return points.push_back({x, y});
        AddArc(points, {x, y}, radius, from, from + quarter, stepsPerCorner);
    };
    add(centers.x, centers.y, 270);
    add(centers.Right(), centers.y, 0);
    add(centers.Right(), centers.Bottom(), 90);
    add(centers.x, centers.Bottom(), 180);
    return points;
}

std::vector<glm::vec2> SweepPoints(const Rect& area, float fromDegrees, float toDegrees) {
    glm::vec2 half{area.width / 2, area.height / 2};
    std::vector<glm::vec2> points{area.Center()};
    auto add = [&](float degrees) { points.push_back(area.Center() + OnSquare(degrees) * half); };
    add(fromDegrees);
    float nextCorner = std::floor((fromDegrees - quarter / 2) / quarter + 1) * quarter + quarter / 2;
    for (float corner = nextCorner; corner < toDegrees; corner += quarter) add(corner);
    add(toDegrees);
    return points;
}

} // namespace engine
