#pragma once
#include <glm/vec2.hpp>

namespace engine {

/// A rectangle with its corner at the upper left; y runs downwards.
struct Rect {
    float x = 0;
    float y = 0;
    float width = 0;
    float height = 0;

    bool operator==(const Rect&) const = default;

    constexpr float Right() const { return x + width; }
    constexpr float Bottom() const { return y + height; }
    constexpr glm::vec2 Center() const { return {x + width / 2, y + height / 2}; }
    constexpr bool Contains(glm::vec2 point) const {
        return point.x >= x && point.x < Right() && point.y >= y && point.y < Bottom();
    }
    /// Smaller by `margin` on every side; larger when it is negative.
    constexpr Rect Inset(float margin) const {
        return {x + margin, y + margin, width - 2 * margin, height - 2 * margin};
    }
    static constexpr Rect Around(glm::vec2 center, float width, float height) {
        return {center.x - width / 2, center.y - height / 2, width, height};
    }
};

struct PixelSize {
    int width = 0;
    int height = 0;
    bool operator==(const PixelSize&) const = default;
};

/// Whole pixels from the upper left corner up to, but without, the lower right one.
struct PixelRect {
    int left = 0;
    int top = 0;
    int right = 0;
    int bottom = 0;

    bool operator==(const PixelRect&) const = default;
    bool IsEmpty() const { return left >= right || top >= bottom; }
};

} // namespace engine
