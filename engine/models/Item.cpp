#include "engine/models/Item.h"

#include "engine/core/SceneObject.h"
#include "engine/models/Figure.h"
#include "engine/models/FigurePainter.h"

#include <algorithm>

namespace engine {

void Item::OnEnabled() {
    holder = GetInParents<Figure>();
    if (!holder) return;
    const SceneObject* below = &GetObject();
    while (below->Parent() != &holder->GetObject()) below = below->Parent();
    const auto& parts = holder->Parts();
    auto found = std::ranges::find(parts, below);
    part = found == parts.end() ? 0 : static_cast<int>(found - parts.begin());
    holder->items.push_back(this);
}

void Item::OnDisabled() {
    if (holder) std::erase(holder->items, this);
    holder = nullptr;
}

void Item::Draw(WorldCanvas& canvas, ViewPass pass) {
    const Transform& place = GetTransform();
    DrawHeldItem(canvas, {.look = &look,
                          .place = place.Position(),
                          .turn = place.Rotation(),
                          .tint = Tinge::Of(GetMaterial()),
                          .height = height * place.Scale().y});
}

} // namespace engine
