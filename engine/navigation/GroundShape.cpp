#include "engine/navigation/GroundShape.h"

#include <glm/geometric.hpp>

#include <algorithm>

namespace engine {

Clearance GroundShape::ClearanceOf(glm::vec2 point) const {
    glm::vec2 local = ToLocal(point);
    glm::vec2 beyond = glm::abs(local) - halfSize;
    glm::vec2 out = glm::max(beyond, glm::vec2(0));
    // Inside, the nearer side is the way out: with half sizes (2, 1), a point at (1.5, 0) is 0.5
    // from one and 1 from the other, so it leaves along x. This also keeps a zero vector from
    // being normalized.
    if (out == glm::vec2(0)) out = beyond.x > beyond.y ? glm::vec2(1, 0) : glm::vec2(0, 1);
    out = glm::normalize(out) * glm::vec2(local.x < 0 ? -1 : 1, local.y < 0 ? -1 : 1);
    return {DistanceTo(point), side * out.x + glm::vec2(-side.y, side.x) * out.y};
}

glm::vec2 GroundShape::Reach() const {
    glm::vec2 along = glm::abs(side);
    return {along.x * halfSize.x + along.y * halfSize.y + radius, along.y * halfSize.x + along.x * halfSize.y + radius};
}

} // namespace engine
