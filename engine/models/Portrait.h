#pragma once
#include "engine/animation/Pose.h"
#include "engine/models/FigureLook.h"
#include "engine/view/Tinge.h"

#include <glm/vec2.hpp>

namespace engine {

class Canvas;

/// A human figure large and from the front, in much more detail than battles need: the hero of a menu.
struct Portrait {
    const FigureLook& look;
    const Pose& pose;
    ItemLook weapon; // in the right hand, on the canvas at the left
    ItemLook offHand;
    Tinge tint;

    /// `feet` is where it stands, `height` its size on the canvas.
    void Draw(Canvas& canvas, glm::vec2 feet, float height) const;
};

} // namespace engine
