/*
 * Tests a point against a polygon by sending a horizontal ray from it to the right and flipping a
 * flag at each edge crossed; an odd number means inside. Orientation gives the turn of three
 * points, and the other tests build on it.
 */
#include "game/core/PolygonUtil.h"

#include <algorithm>

namespace game {

bool PolygonUtil::IsInside(std::span<const glm::vec2> polygon, glm::vec2 point, float rightBoundary) {
    if (polygon.size() < 3) return false;
    const glm::vec2 extreme{inf + rightBoundary, point.y};
    bool isInside = false;
    for (std::size_t i = 0; i < polygon.size(); ++i) {
        const glm::vec2 from = polygon[i];
        const glm::vec2 to = polygon[(i + 1) % polygon.size()];
        // Settles points on the boundary before the crossing count can decide them.
        if (Orientation(from, point, to) == Turn::Collinear && OnSegment(from, point, to)) return true;
        // An edge includes only its lower end, so a ray through a corner counts that corner once.
        const bool spansRay = (from.y > point.y) != (to.y > point.y);
        if (spansRay && DoIntersect(from, to, point, extreme)) isInside = !isInside;
    }
    return isInside;
}

PolygonUtil::Turn PolygonUtil::Orientation(glm::vec2 p, glm::vec2 q, glm::vec2 r) {
    // With y upwards, (0,0), (1,0), (1,1) gives -1, a counterclockwise turn.
    const float cross = (q.y - p.y) * (r.x - q.x) - (q.x - p.x) * (r.y - q.y);
    if (cross == 0) return Turn::Collinear;
    return cross > 0 ? Turn::Clockwise : Turn::CounterClockwise;
}

bool PolygonUtil::OnSegment(glm::vec2 p, glm::vec2 q, glm::vec2 r) {
    // This proves that q is on the segment only if the three points are collinear, so callers
    // check that first.
    return q.x <= std::max(p.x, r.x) && q.x >= std::min(p.x, r.x) && q.y <= std::max(p.y, r.y) &&
           q.y >= std::min(p.y, r.y);
}

bool PolygonUtil::DoIntersect(glm::vec2 p1, glm::vec2 q1, glm::vec2 p2, glm::vec2 q2) {
    const Turn o1 = Orientation(p1, q1, p2);
    const Turn o2 = Orientation(p1, q1, q2);
    const Turn o3 = Orientation(p2, q2, p1);
    const Turn o4 = Orientation(p2, q2, q1);
    if (o1 != o2 && o3 != o4) return true;
    // Reached, for example, by segments on one line: all four turns are Collinear, and only the
    // box tests tell overlap from a gap.
    return (o1 == Turn::Collinear && OnSegment(p1, p2, q1)) || (o2 == Turn::Collinear && OnSegment(p1, q2, q1)) ||
           (o3 == Turn::Collinear && OnSegment(p2, p1, q2)) || (o4 == Turn::Collinear && OnSegment(p2, q1, q2));
}

} // namespace game
