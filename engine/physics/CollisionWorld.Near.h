#pragma once
#include "engine/physics/CollisionWorld.h"

namespace engine {

/// Calls `visit(slot)` for the colliders of these layers whose bounds meet the given ones.
template <class Visit>
void CollisionWorld::ForEachNear(const BoundingBox& bounds, std::uint32_t mask, Visit visit) const {
    for (std::uint32_t i = 0; i < areas.size(); ++i) {
        if ((areas[i].layerBit & mask) && bounds.Meets(areas[i].bounds)) visit(i);
    }
}

} // namespace engine
