#include "engine/models/Item.h"

#include "engine/core/SceneObject.h"
#include "engine/models/Figure.h"
#include "engine/models/FigurePainter.h"

#include <algorithm>

namespace engine {

void Item::FindHolder() {
    Figure* above = GetInParents<Figure>();
    const SceneObject* child = &GetObject();
    while (above && child->Parent() != &above->GetObject()) child = child->Parent();
    if (holder == above && (!above || child == below)) return;

    LeaveHolder(); // it has changed hands
    holder = above;
    below = child;
    if (!above) return;
    const auto& parts = above->Parts();
    auto found = std::ranges::find(parts, below);
    part = found == parts.end() ? 0 : static_cast<int>(found - parts.begin());
    above->items.push_back(this);
}

void Item::LeaveHolder() {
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
