#pragma once
#include "engine/core/Component.h"
#include "engine/core/Transform.h"
#include "engine/data/Vectors.h"
#include "engine/navigation/NavigationGrid.h"

#include <optional>

namespace engine {

/// A box that agents walk round while it stands still. The surface leaves out the colliders of its object, so that the
/// way is free again as soon as it is switched off or destroyed.
class NavigationObstacle : public Component, private TransformWatcher {
public:
    /// Seen from the object.
    void SetBox(const glm::vec3& newCenter, const glm::vec3& newSize);

    void OnEnabled() override;
    void OnDisabled() override;

    REFLECT(NavigationObstacle, center, size)

private:
    friend class NavigationScene;

    void OnMoved() override { hasMoved = true; }
    void Follow(float time);
    void Carve();
    void Uncarve();

    glm::vec3 center{0};
    glm::vec3 size{1};

    std::optional<NavigationGrid::ObstacleId> carved;
    bool hasMoved = false;
    float stillFor = 0; // seconds
};

} // namespace engine
