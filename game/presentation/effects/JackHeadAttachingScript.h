#pragma once
#include "engine/core/SceneObject.h"
#include "engine/data/Reflect.h"

namespace game {

class SpellProjectile;

/// On a projectile's model: lets a head lunge at the projectile's target, for as long as that lives. Only for the eye.
class JackHeadAttachingScript : public engine::Component {
public:
    engine::Ref<engine::SceneObject> headTransform;
    float moveDistance = 0.8f; // from its place of rest, either way
    float duration = 0.25f;    // seconds from one end to the other
    REFLECT(JackHeadAttachingScript, headTransform, moveDistance, duration)

    void OnStarted() override;

private:
    void Lunge(float distance);

    engine::Ref<SpellProjectile> projectile;
    glm::vec3 restPosition{0};
};

} // namespace game
