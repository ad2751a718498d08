#pragma once
#include "engine/assets/Reference.h"
#include "engine/core/Component.h"
#include "game/content/levels/LevelSide.h"

namespace engine {
class Solid;
}

namespace game {

/// A wall that fits any side of any level. Its object stands in the middle of that side, and all of it lies outside.
class BoundaryWall : public engine::Component {
public:
    engine::Ref<engine::Solid> look;          // tiled, one metre thick
    engine::Ref<engine::SceneObject> barrier; // carries an obstacle of one square metre, which is stretched
    REFLECT(BoundaryWall, look, barrier)

    /// `length` in metres.
    void Fit(LevelSide side, int length);
};

} // namespace game
