#include "game/presentation/loading/MapSkyBoxHandler.h"

#include "engine/core/Log.h"
#include "engine/core/SceneObject.h"

#include <algorithm>

using namespace engine;

namespace game {

void MapSkyBoxHandler::ApplySkyBoxMaterial(const Ref<MaterialAsset>& material) {
    if (!material) return Log::Error("Sky box material is null");
    skyBoxRenderer->SetSharedMaterial(material);
}

void MapSkyBoxHandler::ApplySize(const glm::vec3& size) {
    GetTransform().SetLocalScale(glm::vec3(std::max({size.x, size.y, size.z})));
}

void MapSkyBoxHandler::ApplyPosition(const glm::vec3& position) {
    GetTransform().SetPosition(glm::vec3(position.x, 0, position.z) + positionOffset);
}

} // namespace game
