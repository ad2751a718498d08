/*
 * Stacks its children and fits them into the height there is. Too little room first narrows the
 * steps between tiles; the tiles shrink only once a step would be less than a tile's height.
 */
#include "game/meta/menu/hub/TileColumn.h"

#include "engine/core/SceneObject.h"

#include <algorithm>

using namespace engine;

namespace game {

// A wished height replaces the usual one but keeps the gap: with the defaults, a wish of 300 gives
// 232 - 216 + 300 = 316.
float TileColumn::PitchOf(const UiRect& tile) const {
    const auto* element = tile.GetObject().GetComponent<LayoutElement>();
    return element && element->wished.y >= 0 ? pitch - tileHeight + element->wished.y : pitch;
}

float TileColumn::Wished(int axis) {
    if (axis == 1) {
        float height = Padding(1);
        for (UiRect* child : Children()) height += PitchOf(*child);
        return height;
    }
    float widest = 0;
    for (UiRect* child : Children()) widest = std::max(widest, child->sizeDelta.x);
    return widest + Padding(0);
}

void TileColumn::Arrange(int axis) {
    const std::vector<UiRect*>& children = Children();
    // Without children the division below would have a zero divisor, and there is no first child
    // to read.
    if (children.empty()) return;
    const glm::vec2 room = GetObject().rect->Size() - glm::vec2(Padding(0), Padding(1));
    const float squeeze = std::min(room.y / (Wished(1) - Padding(1)), 1.0f);
    // With the defaults, a squeeze of 0.95 makes steps of 220.4 and leaves tiles at full size; 0.9
    // makes steps of 208.8 and scales them to about 0.97.
    const float scale = std::min(squeeze * pitch / tileHeight, 1.0f);
    float middle = PaddingBefore(axis) + (axis == 0 ? room.x : children[0]->sizeDelta.y * scale) / 2;
    for (UiRect* child : children) {
        // Its rectangle keeps its size and shrinks around its middle.
        const float length = child->sizeDelta[axis];
        Place(*child, axis, middle - length / 2, length);
        child->GetTransform().SetLocalScale({scale, scale, 1});
        if (axis == 1) middle += PitchOf(*child) * squeeze;
    }
}

} // namespace game
