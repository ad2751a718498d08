#pragma once
#include <glm/glm.hpp>

namespace engine {

struct PlacedShape;

/// How two shapes lie to each other. The distance is negative when they overlap.
struct Separation {
    float distance;
    glm::vec3 normal; // unit vector from b towards a
};

/// Exact for all pairs but two boxes apart, whose distance is a lower bound.
Separation FindSeparation(const PlacedShape& a, const PlacedShape& b);

} // namespace engine
