#pragma once
#include <cmath>
#include <glm/common.hpp>
#include <glm/vec2.hpp>
#include <span>

namespace game {

/// A rectangle on the ground, as x and z.
struct RectBoundary {
    glm::vec2 lowestLeft{0};
    glm::vec2 highestRight{0};

    float GetWidth() const { return std::abs(highestRight.x - lowestLeft.x); }
    float GetHeight() const { return std::abs(highestRight.y - lowestLeft.y); }

    /// The smallest one around the points, of which there is at least one.
    static RectBoundary Around(std::span<const glm::vec2> points) {
        RectBoundary bounds{points.front(), points.front()};
        for (const glm::vec2& point : points) {
            bounds.lowestLeft = glm::min(bounds.lowestLeft, point);
            bounds.highestRight = glm::max(bounds.highestRight, point);
        }
        return bounds;
    }
};

} // namespace game
