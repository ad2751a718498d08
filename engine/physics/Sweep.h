#pragma once
#include <glm/glm.hpp>
#include <optional>

namespace engine {

struct PlacedShape;

/// Where a moving shape or a ray first touches another shape.
struct Impact {
    float distance;
    glm::vec3 normal; // unit vector out of the shape that was hit
};

/// Moves `shape` along a unit vector. An overlap at the start is an impact at distance 0.
std::optional<Impact> Sweep(const PlacedShape& shape, glm::vec3 direction, float length, const PlacedShape& target);

/// A ray misses the shape in which it starts: a unit's line of sight starts inside the unit.
std::optional<Impact> CastRay(glm::vec3 origin, glm::vec3 direction, float length, const PlacedShape& target);

} // namespace engine
