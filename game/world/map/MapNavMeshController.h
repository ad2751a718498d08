#pragma once
#include "engine/core/Component.h"
#include "engine/data/Reflect.h"

namespace game {

/// A probe of the floor's navigation for developers.
class MapNavMeshController : public engine::Component {
public:
    REFLECT(MapNavMeshController)

    /// Casts a ray from above down to the origin, and logs it when the ground there is blocked.
    void RayCastPosition() const;
};

} // namespace game
