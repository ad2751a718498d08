#include "game/presentation/indicators/MarkSizes.h"

#include "engine/core/Transform.h"
#include "engine/view/Renderer.h"

namespace game {

void SetDiscRadius(engine::Renderer& disc, float radius) {
    disc.GetTransform().SetLocalScale(glm::vec3(2 * radius));
}

void SetConeAngle(engine::Renderer& cone, float angle) {
    cone.OwnMaterial().Set("_Angle", angle);
}

void SetRectangleSize(engine::Renderer& rectangle, float width, float length) {
    rectangle.GetTransform().SetLocalScale({width, length, 0});
}

void SetArrowSize(engine::Renderer& arrow, float width, float length) {
    arrow.GetTransform().SetLocalScale({width, length, 1});
    const float tiles = length / 2 - (width - 1);
    arrow.OwnMaterial().Set("_MainTex_Scale", glm::vec2(1, tiles));
    arrow.OwnMaterial().Set("_MainTex_Offset", glm::vec2(0, 1 - tiles)); // The last tile ends at the tip.
}

} // namespace game
