#pragma once
#include "engine/core/Component.h"
#include "engine/data/Reflect.h"
#include "engine/navigation/Walker.h"
#include "engine/physics/CollisionCarrier.h"

#include <glm/vec3.hpp>

namespace engine {

/// Walks its object to a destination over the last built `NavigationSurface`, round obstacles and other agents. Starts
/// each frame from where the object is, so others may move it too. Keeps its height.
class NavigationAgent : public Component, public CollisionCarrier {
public:
    float speed = 3.5f;
    float acceleration = 50;
    float radius = 0.5f;
    float stoppingDistance = 0; // from the end of the path
    float turnSpeed = 0;        // degrees a second, towards where it walks; 0 leaves turning to others
    bool isStopped = false;     // stands, but keeps its destination

    void SetDestination(const glm::vec3& destination);
    void ForgetDestination() { walker.ForgetPath(); }
    /// Puts the object elsewhere and forgets the destination.
    void Warp(const glm::vec3& position);

    glm::vec3 Velocity() const;
    void SetVelocity(const glm::vec3& velocity);

    bool HasDestination() const { return walker.HasDestination(); }
    /// The present destination has not been looked for yet; it is with the next frames.
    bool IsPathPending() const { return walker.IsPathPending(); }
    PathStatus Status() const { return walker.Path().status; }
    /// Along the path.
    float RemainingDistance() const { return walker.RemainingDistance(); }
    bool HasArrived() const { return walker.HasArrived(); }

    void OnEnabled() override;
    void OnDisabled() override;

    REFLECT(NavigationAgent, speed, acceleration, radius, stoppingDistance, turnSpeed)

private:
    friend class NavigationScene;

    void BeforeStep();
    void AfterStep(float time);

    Walker walker;
};

} // namespace engine
