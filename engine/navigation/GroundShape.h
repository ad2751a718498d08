#pragma once
#include <glm/common.hpp>
#include <glm/geometric.hpp>
#include <glm/vec2.hpp>

namespace engine {

/// How a point lies to a shape: the distance, negative inside, and the shortest way out.
struct Clearance {
    float distance;
    glm::vec2 away; // unit vector
};

/// The footprint of something that blocks the way: a turned rectangle grown by a radius. Ground points are (x, z).
struct GroundShape {
    glm::vec2 center{0};
    glm::vec2 side{1, 0}; // unit vector along the rectangle's first half size
    glm::vec2 halfSize{0};
    float radius = 0;

    /// Asked thousands of times a frame.
    float DistanceTo(glm::vec2 point) const {
        glm::vec2 beyond = glm::abs(ToLocal(point)) - halfSize;
        bool isAtCorner = beyond.x > 0 && beyond.y > 0;
        return (isAtCorner ? glm::length(beyond) : glm::max(beyond.x, beyond.y)) - radius;
    }
    Clearance ClearanceOf(glm::vec2 point) const;
    /// Half the size of the upright rectangle around the shape.
    glm::vec2 Reach() const;

private:
    glm::vec2 ToLocal(glm::vec2 point) const {
        glm::vec2 offset = point - center;
        return {glm::dot(offset, side), glm::dot(offset, glm::vec2(-side.y, side.x))};
    }
};

} // namespace engine
