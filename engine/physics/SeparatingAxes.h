#pragma once
#include "engine/physics/CollisionShape.h"

namespace engine {

/// Calls `visit(axis, isEdgePair)` for the unit vectors that can separate two box cores: three faces each and nine
/// pairs of edges. `visit` returns false to stop.
template <class Visit>
void ForEachSeparatingAxis(const PlacedShape& a, const PlacedShape& b, Visit visit) {
    constexpr float parallel = 1e-6f; // squared length of the cross product of two edges that share a direction
    for (int i = 0; i < 3; ++i) {
        if (!visit(a.axes[i], false) || !visit(b.axes[i], false)) return;
    }
    for (int i = 0; i < 3; ++i) {
        for (int j = 0; j < 3; ++j) {
            glm::vec3 axis = glm::cross(a.axes[i], b.axes[j]);
            float squared = glm::dot(axis, axis);
            if (squared > parallel && !visit(axis / std::sqrt(squared), true)) return;
        }
    }
}

} // namespace engine
