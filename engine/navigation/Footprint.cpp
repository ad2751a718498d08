/*
 * Flattens a placed collision shape to the turned, rounded rectangle that navigation uses as an
 * obstacle.
 */
#include "engine/navigation/Footprint.h"

namespace engine {

GroundShape FootprintOf(const PlacedShape& shape) {
    constexpr float upright = 0.999f; // cosine of the tilt
    GroundShape ground{.center = {shape.center.x, shape.center.z}, .radius = shape.radius};
    if (shape.core == PlacedShape::Core::Point) return ground;
    // Tilts up to about 2.5 degrees still count as upright.
    if (shape.axes[1].y < upright) {
        BoundingBox bounds = shape.Bounds();
        ground.halfSize = glm::vec2(bounds.high.x - bounds.low.x, bounds.high.z - bounds.low.z) * 0.5f;
        ground.radius = 0;
        return ground;
    }
    // A slight tilt shortens the flattened axis, and distances need a unit vector.
    ground.side = glm::normalize(glm::vec2(shape.axes[0].x, shape.axes[0].z));
    ground.halfSize = {shape.halfCore.x, shape.halfCore.z};
    return ground;
}

} // namespace engine
