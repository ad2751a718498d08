#pragma once
#include <cstdint>
#include <glm/glm.hpp>
#include <glm/gtc/quaternion.hpp>

namespace engine {

/// A sphere, an upright capsule or a box. All are a core (a point, a line, a box) grown by a radius.
struct CollisionShape {
    glm::vec3 halfCore{0};
    float radius = 0;

    static CollisionShape Sphere(float radius);
    /// `height` is the whole height, caps included.
    static CollisionShape Capsule(float radius, float height);
    static CollisionShape Box(glm::vec3 size);

    bool operator==(const CollisionShape&) const = default;
};

struct BoundingBox {
    glm::vec3 low{0};
    glm::vec3 high{0};

    /// Grows the box to hold its own copy moved by `way`.
    void Stretch(glm::vec3 way) {
        low += glm::min(way, glm::vec3(0));
        high += glm::max(way, glm::vec3(0));
    }
    void Grow(float margin) {
        low -= margin;
        high += margin;
    }
    bool Meets(const BoundingBox& other) const {
        return low.x <= other.high.x && other.low.x <= high.x && low.z <= other.high.z && other.low.z <= high.z &&
               low.y <= other.high.y && other.low.y <= high.y;
    }
};

/// A shape at its place in the world, as the narrow phase reads it.
struct PlacedShape {
    enum class Core : std::uint8_t { Point, Line, Box };

    glm::vec3 center{0};
    glm::vec3 halfCore{0};
    glm::mat3 axes{1};
    float radius = 0;
    Core core = Core::Point;

    PlacedShape() = default;
    PlacedShape(const CollisionShape& shape, glm::vec3 position, const glm::quat& rotation);

    BoundingBox Bounds() const;
    /// How far the core reaches from the centre along a unit vector.
    float ReachAlong(glm::vec3 direction) const {
        glm::vec3 reach = glm::abs(direction * axes) * halfCore;
        return reach.x + reach.y + reach.z;
    }
};

} // namespace engine
