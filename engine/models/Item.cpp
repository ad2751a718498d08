/*
 * Draws a model as an object in the scene and keeps it listed with the figure it hangs under.
 */
#include "engine/models/Item.h"

#include "engine/core/SceneObject.h"
#include "engine/models/Figure.h"

#include <algorithm>

namespace engine {

void Item::FindHolder() {
    Figure* above = GetInParents<Figure>();
    const SceneObject* child = &GetObject();
    while (above && child->Parent() != &above->GetObject()) child = child->Parent();
    // The figure's direct child on the way to the item counts too, so moving from one such child
    // to another rejoins the list even under the same figure.
    if (holder == above && (!above || child == below)) return;

    LeaveHolder(); // it has changed hands
    holder = above;
    below = child;
    if (above) above->items.push_back(this);
}

void Item::LeaveHolder() {
    if (holder) std::erase(holder->items, this);
    holder = nullptr;
}

void Item::Draw(WorldCanvas& canvas, ViewPass pass) {
    const Transform& own = GetTransform();
    Frame place = Frame{glm::mat3_cast(own.Rotation()), own.Position()}.Scaled(own.Scale() * scale);
    ModelPainter::Draw(canvas, model->GetRig(),
                       {.place = place, .tinge = Tinge::Of(GetMaterial()), .time = IdleTime()});
}

} // namespace engine
