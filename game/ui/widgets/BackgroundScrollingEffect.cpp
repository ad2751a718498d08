#include "game/ui/widgets/BackgroundScrollingEffect.h"

#include "engine/core/SceneObject.h"
#include "engine/core/Time.h"

namespace game {

void BackgroundScrollingEffect::OnFrame() {
    glm::vec2 step = moveDirection * engine::Time::Delta();
    rawImage->part.x += step.x;
    rawImage->part.y -= step.y;
}

} // namespace game
