#include "engine/draw/Viewport.h"

#include <algorithm>
#include <cmath>

namespace engine {

Viewport::Viewport(PixelSize size, glm::vec2 units) : size(size) {
    // A window can be a single pixel wide; a scale of zero would make every conversion back infinite.
    scale = std::max(std::min(size.width / units.x, size.height / units.y), 1e-3f);
    offset = {std::floor((size.width - units.x * scale) / 2), std::floor((size.height - units.y * scale) / 2)};
}

Rect Viewport::Whole() const {
    glm::vec2 corner = ToUnits({0, 0});
    return {corner.x, corner.y, size.width / scale, size.height / scale};
}

} // namespace engine
