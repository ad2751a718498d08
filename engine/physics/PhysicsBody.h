#pragma once
#include "engine/core/Component.h"
#include "engine/data/Reflect.h"
#include "engine/physics/CollisionCarrier.h"

#include <glm/vec3.hpp>

namespace engine {

/// Makes the colliders on and below its object move: without a body, mover or agent they count as part of the level.
/// It moves with its object and knows neither gravity nor force.
class PhysicsBody : public Component, public CollisionCarrier {
public:
    /// For bullets: also meets what it passes between two physics steps. A solid one stops at the first solid.
    bool IsContinuous() const { return isContinuous; }
    void SetContinuous(bool continuous);

    /// What is put back when a solid bullet stops: its own object, unless that hangs below the one that flies.
    Ref<SceneObject> flyingObject;

    /// To be called at launch and after a teleport. Otherwise a bullet misses what stands before the muzzle, or meets
    /// what lies on the way from its last life.
    void FlyFromHere();

    void OnEnabled() override { TellCollidersBelow(GetObject()); }
    void OnDisabled() override { TellCollidersBelow(GetObject()); }

    REFLECT(PhysicsBody, isContinuous, flyingObject)

private:
    friend class PhysicsScene;
    void PutBack(const glm::vec3& shift);

    bool isContinuous = false;
};

} // namespace engine
