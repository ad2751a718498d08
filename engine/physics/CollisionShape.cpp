#include "engine/physics/CollisionShape.h"

namespace engine {

CollisionShape CollisionShape::Sphere(float radius) {
    return {.radius = radius};
}

CollisionShape CollisionShape::Capsule(float radius, float height) {
    return {.halfCore = {0, glm::max(0.0f, height / 2 - radius), 0}, .radius = radius};
}

CollisionShape CollisionShape::Box(glm::vec3 size) {
    return {.halfCore = size * 0.5f};
}

PlacedShape::PlacedShape(const CollisionShape& shape, glm::vec3 position, const glm::quat& rotation)
    : center(position), halfCore(shape.halfCore), radius(shape.radius) {
    if (halfCore.x > 0 || halfCore.z > 0)
        core = Core::Box;
    else if (halfCore.y > 0)
        core = Core::Line;
    if (core != Core::Point) axes = glm::mat3_cast(rotation);
}

BoundingBox PlacedShape::Bounds() const {
    glm::vec3 reach =
        glm::abs(axes[0]) * halfCore.x + glm::abs(axes[1]) * halfCore.y + glm::abs(axes[2]) * halfCore.z + radius;
    return {center - reach, center + reach};
}

} // namespace engine
