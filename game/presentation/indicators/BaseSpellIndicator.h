#pragma once
#include "engine/core/SceneObject.h"

#include <glm/vec2.hpp>

namespace game {

struct BaseIndicatorConfig;

/// The mark on the ground that shows where a skill is aimed; the root component of an aim mark's template. A kind
/// ignores the sizes that it has no use for. Angles are degrees.
class BaseSpellIndicator : public engine::Component {
public:
    virtual void SetSizeRect(float width, float height) {}
    virtual void SetPosition(const glm::vec3& position) {}
    virtual void SetRotation(float yaw) {}
    virtual void SetRadius(float radius) {}
    virtual void SetAngleOfCone(float angle) {}
    virtual void SetIndicatorConfig(const BaseIndicatorConfig& config) {}

    /// Shows it for a stick's direction, which is at most 1 long.
    virtual void Visualize(const glm::vec3& ownerPosition, glm::vec2 direction) { GetObject().SetActive(true); }
    virtual void Show() { GetObject().SetActive(true); }
    virtual void Hide() { GetObject().SetActive(false); }
};

} // namespace game
