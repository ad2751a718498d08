#pragma once
#include "engine/navigation/GroundShape.h"
#include "engine/physics/CollisionShape.h"

namespace engine {

/// What an upright shape covers of the ground. Of a tilted one it is the rectangle around it.
GroundShape FootprintOf(const PlacedShape& shape);

} // namespace engine
