#pragma once
#include "engine/core/SceneObject.h"
#include "engine/view/FlatShape.h"

namespace game {

/// A fan on the ground that shows how far to both sides an attack reaches.
class Indicator final : public engine::Component {
public:
    engine::Ref<engine::FlatShape> material; // a sector
    engine::Ref<engine::SceneObject> borderL;
    engine::Ref<engine::SceneObject> borderR;
    REFLECT(Indicator, material, borderL, borderR)

    /// Degrees from one edge to the other.
    void SetAngle(float angle);
};

} // namespace game
