#pragma once
#include <glm/vec2.hpp>
#include <span>

namespace game {

/// Point-in-polygon by the crossing number, with the segment tests that it is made of.
class PolygonUtil {
public:
    enum class Turn { Collinear, Clockwise, CounterClockwise };

    /// Points on an edge are inside. `rightBoundary` is the largest x of the polygon.
    static bool IsInside(std::span<const glm::vec2> polygon, glm::vec2 point, float rightBoundary);

    static Turn Orientation(glm::vec2 p, glm::vec2 q, glm::vec2 r);
    /// Whether q lies within the bounding box of p and r.
    static bool OnSegment(glm::vec2 p, glm::vec2 q, glm::vec2 r);
    /// Whether the segments p1-q1 and p2-q2 cross or touch.
    static bool DoIntersect(glm::vec2 p1, glm::vec2 q1, glm::vec2 p2, glm::vec2 q2);

private:
    static constexpr float inf = 1000; // how far the test ray reaches beyond the right boundary
};

} // namespace game
