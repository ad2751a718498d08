#pragma once
#include <algorithm>
#include <glm/common.hpp>

namespace game {

/// The arcs of lobbed projectiles and jumps.
class MathParabola {
public:
    /// 0 at x = 0 and x = 1, `height` halfway.
    static float Parabola(float height, float x) { return 4 * height * x - 4 * height * x * x; }

    /// The point of an arc from `start` (t = 0) to `end` (t = 1), for `glm::vec2` and `glm::vec3`. Beyond either end it
    /// only falls.
    template <class Point>
    static Point Parabola(const Point& start, const Point& end, float height, float t) {
        Point point = glm::mix(start, end, std::clamp(t, 0.0f, 1.0f));
        point.y += Parabola(height, t);
        return point;
    }
};

} // namespace game
