/*
 * Links a scene object to its walker in the crowd. While enabled, the agent is registered with the
 * scene; before a step its transform and settings are copied into the walker, and afterwards the
 * walker's place is copied back. The ground's second coordinate is z, so a walker's y is the
 * object's z.
 */
#include "engine/navigation/NavigationAgent.h"

#include "engine/core/Faults.h"
#include "engine/core/Rotation.h"
#include "engine/core/SceneObject.h"
#include "engine/navigation/NavigationScene.h"

namespace engine {

void NavigationAgent::OnEnabled() {
    NavigationScene& scene = *navigationScene;
    scene.agents.push_back(this);
    // The crowd keeps the address of this member until `OnDisabled` takes it out.
    scene.crowd.Add(walker);
    TellCollidersBelow(GetObject());
}

void NavigationAgent::OnDisabled() {
    NavigationScene& scene = *navigationScene;
    std::erase(scene.agents, this);
    scene.crowd.Remove(walker);
    walker.ForgetPath();
    walker.velocity = glm::vec2(0);
    TellCollidersBelow(GetObject());
}

void NavigationAgent::SetDestination(const glm::vec3& destination) {
    // The walker keeps the destination it had.
    if (glm::any(glm::isnan(destination))) {
        Faults::Report("'{}' was sent to no place at all", Name());
        return;
    }
    walker.SetDestination({destination.x, destination.z});
}

void NavigationAgent::Warp(const glm::vec3& position) {
    GetTransform().SetPosition(position);
    walker.position = {position.x, position.z};
    walker.ForgetPath();
}

glm::vec3 NavigationAgent::Velocity() const {
    return {walker.velocity.x, 0, walker.velocity.y};
}

void NavigationAgent::SetVelocity(const glm::vec3& velocity) {
    walker.velocity = {velocity.x, velocity.z};
}

void NavigationAgent::BeforeStep() {
    const glm::vec3& position = GetTransform().Position();
    walker.position = {position.x, position.z};
    walker.height = position.y;
    walker.speed = speed;
    walker.acceleration = acceleration;
    // Grid distances stop at `farthest`, so with a larger radius no place would count as walkable.
    walker.radius = std::min(radius, NavigationGrid::farthest);
    walker.stoppingDistance = stoppingDistance;
    walker.isStopped = isStopped;
}

void NavigationAgent::AfterStep(float time) {
    constexpr float standing = 0.1f; // units/s; too slow to show a direction
    Transform& transform = GetTransform();
    transform.SetPosition({walker.position.x, transform.Position().y, walker.position.y});
    // The direction of a velocity near zero is meaningless and would make a standing object
    // twitch.
    if (turnSpeed <= 0 || glm::length(Velocity()) < standing) return;
    glm::quat ahead = Rotation::Towards(Velocity());
    transform.SetRotation(Rotation::RotateTowards(transform.Rotation(), ahead, turnSpeed * time));
}

} // namespace engine
