#pragma once
#include <glm/gtc/quaternion.hpp>
#include <glm/vec2.hpp>
#include <glm/vec3.hpp>

namespace engine {

/// How points of the world come to lie on a canvas: what one camera sees at one moment.
struct Projection {
    glm::vec3 eye{0};
    glm::vec3 right{1, 0, 0};
    glm::vec3 up{0, 1, 0};
    glm::vec3 forward{0, 0, 1};
    float focus = 1;     // canvas units that a metre takes at a distance of one; without perspective at any distance
    bool isFlat = false; // without perspective
    glm::vec2 center{0}; // of the picture, on the canvas

    /// A point on the canvas, how long a metre looks there, and how far away it is.
    struct Spot {
        glm::vec2 at{};
        float scale = 0; // 0 behind the eye
        float depth = 0;
    };
    Spot At(const glm::vec3& point) const {
        glm::vec3 way = point - eye;
        float depth = glm::dot(way, forward);
        float scale = isFlat ? focus : depth > nearest ? focus / depth : 0;
        return {center + glm::vec2(glm::dot(way, right), -glm::dot(way, up)) * scale, scale, depth};
    }

    /// The point at this height of the world that lies under a place on the canvas.
    glm::vec3 OnGround(glm::vec2 place, float height = 0) const;

    /// How far the camera looks down, in degrees.
    float Pitch() const;

    /// The direction in which things stand: seen from high above, they lean back far enough to show their faces.
    glm::vec3 Standing() const;

    static constexpr float nearest = 0.1f; // metres
};

} // namespace engine
