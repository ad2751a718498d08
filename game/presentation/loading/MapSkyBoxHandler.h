#pragma once
#include "engine/assets/Reference.h"
#include "engine/view/Renderer.h"

namespace game {

/// Fits the surroundings of a battle scene to the floor that is built.
class MapSkyBoxHandler final : public engine::Component {
public:
    engine::Ref<engine::Renderer> skyBoxRenderer;
    glm::vec3 positionOffset{0}; // its y is the sky box's height
    REFLECT(MapSkyBoxHandler, skyBoxRenderer, positionOffset)

    /// Without a material it logs an error and keeps the old one.
    void ApplySkyBoxMaterial(const engine::Ref<engine::MaterialAsset>& material);
    /// Scales evenly, by the largest of the three.
    void ApplySize(const glm::vec3& size);
    /// Ignores the height.
    void ApplyPosition(const glm::vec3& position);
};

} // namespace game
