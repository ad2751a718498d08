#pragma once
#include "engine/draw/Rect.h"

namespace engine {

/// How reference units lie in a window or picture: as large as fits, and centred.
struct Viewport {
    static constexpr glm::vec2 screenUnits{1080, 1920}; // what all screens are laid out for

    PixelSize size;
    float scale = 1;    // pixels to one reference unit
    glm::vec2 offset{}; // pixels

    Viewport() = default;
    explicit Viewport(PixelSize size, glm::vec2 units = screenUnits);

    glm::vec2 ToUnits(glm::vec2 pixel) const { return (pixel - offset) / scale; }
    glm::vec2 ToPixels(glm::vec2 unit) const { return unit * scale + offset; }

    /// The whole window in reference units, with what lies beside the laid-out part. Backgrounds fill it.
    Rect Whole() const;
};

} // namespace engine
