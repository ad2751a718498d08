/*
 * Fades a model by writing one alpha value to the material of each renderer in its list, which is
 * gathered from the children when it starts out empty.
 */
#include "game/arena/entities/ArenaObjectModel.h"

#include "engine/core/SceneObject.h"

namespace arena {

void ArenaObjectModel::OnCreated() {
    if (!renderers.empty()) return;
    for (auto* renderer : GetAllInChildren<engine::Renderer>(true)) renderers.emplace_back(renderer);
}

void ArenaObjectModel::SetRenderAlpha(float alpha) {
    if (alpha == lastAlpha) return;
    lastAlpha = alpha;
    for (const auto& renderer : renderers) {
        if (renderer) renderer->OwnMaterial().Set("_Alpha", alpha);
    }
}

} // namespace arena
