#include "game/meta/menu/hub/TileColumn.h"

#include "engine/core/SceneObject.h"

#include <algorithm>

using namespace engine;

namespace game {

float TileColumn::Wished(int axis) {
    if (axis == 1) return pitch * static_cast<float>(Children().size()) + Padding(1);
    float widest = 0;
    for (UiRect* child : Children()) widest = std::max(widest, child->sizeDelta.x);
    return widest + Padding(0);
}

void TileColumn::Arrange(int axis) {
    const std::vector<UiRect*>& children = Children();
    if (children.empty()) return;
    const glm::vec2 room = GetObject().rect->Size() - glm::vec2(Padding(0), Padding(1));
    const float step = std::min(pitch, room.y / static_cast<float>(children.size()));
    const float scale = std::min(step / tileHeight, 1.0f);
    float middle = PaddingBefore(axis) + (axis == 0 ? room.x : children[0]->sizeDelta.y * scale) / 2;
    for (UiRect* child : children) {
        // Its rectangle keeps its size and shrinks around its middle.
        const float length = child->sizeDelta[axis];
        Place(*child, axis, middle - length / 2, length);
        child->GetTransform().SetLocalScale({scale, scale, 1});
        if (axis == 1) middle += step;
    }
}

} // namespace game
