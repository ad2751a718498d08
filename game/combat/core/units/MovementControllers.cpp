#include "game/combat/core/units/MovementControllers.h"

#include "engine/core/Loop.h"
#include "engine/core/SceneObject.h"
#include "engine/core/Time.h"
#include "game/core/events/APIEventManager.h"

#include <algorithm>

namespace game {

constexpr float pauseAfterRevive = 1; // seconds for which monsters leave a revived hero alone

// Heroes

void CharacterMovementController::OnEnabled() {
    if (agent) agent->SetEnabled(false);
}

void CharacterMovementController::MoveDirection(const glm::vec3& direction) {
    if (!FollowsAgent()) characterController->Move(direction);
}

void CharacterMovementController::MoveDirection(const glm::vec3& direction, float speed) {
    if (FollowsAgent()) return;
    characterController->Move(direction * speed);
    const glm::vec3 position = GetTransform().Position();
    // Sliding along a bigger body leads up or down, and the ground has no collider.
    if (position.y != 0) SetPosition({position.x, 0, position.z});
}

void CharacterMovementController::MoveToPosition(const glm::vec3& position) {
    if (agent) MoveToPosition(position, agent->speed);
}

void CharacterMovementController::MoveToPosition(const glm::vec3& position, float speed) {
    if (!agent) return;
    agent->SetEnabled(true);
    agent->speed = speed;
    agent->isStopped = false;
    agent->SetDestination(position);
}

void CharacterMovementController::StopMovement() {
    if (FollowsAgent()) agent->isStopped = true;
}

void CharacterMovementController::DoForceRotate(const ForceRotationParameter& parameters) {
    RotationParameters = parameters;
    currentForceRotationTime = 0;
    RotateToAngle(parameters.Angles);
}

bool CharacterMovementController::DoDashingJob(const DashParameter& parameter) {
    return !FollowsAgent() && GameObjectMovementController::DoDashingJob(parameter);
}

// Monsters

void BotMovementController::OnCreated() {
    APIEventManager::Dispatcher().RegisterListener(EventID::HeroRevived, this, &BotMovementController::OnHeroRevived);
}

void BotMovementController::SwitchToCharacterController(bool use) {
    useCharacterController = use;
    navAgent->SetEnabled(!use);
    characterController->SetEnabled(use);
}

void BotMovementController::MoveDirection(const glm::vec3& direction) {
    if (useCharacterController) characterController->Move(direction);
}

void BotMovementController::MoveDirection(const glm::vec3& direction, float speed) {
    MoveDirection(direction * speed);
}

void BotMovementController::MoveToPosition(const glm::vec3& position) {
    if (!FollowsAgent()) return;
    navAgent->isStopped = false; // by a pause, or by a spell that rooted the unit
    navAgent->SetDestination(position);
}

void BotMovementController::MoveToPosition(const glm::vec3& position, float speed) {
    if (!useCharacterController) navAgent->speed = speed;
    MoveToPosition(position);
}

void BotMovementController::StartMovement() {
    SetAgentStopped(false);
}

void BotMovementController::StopMovement() {
    SetAgentStopped(true);
}

void BotMovementController::SetAgentStopped(bool isStopped) {
    if (!FollowsAgent()) return;
    navAgent->isStopped = isStopped;
    navAgent->SetVelocity(glm::vec3(0));
}

bool BotMovementController::DoDashingJob(const DashParameter& parameter) {
    if (!EndRunningDash() || !Unit()) return false;
    SwitchToCharacterController(true);
    return GameObjectMovementController::DoDashingJob(parameter);
}

void BotMovementController::WhenStopDashing() {
    GameObjectMovementController::WhenStopDashing();
    if (MovementParameters()) return; // the end hook has started the next dash
    SwitchToCharacterController(false);
    if (navAgent->IsActive()) navAgent->Warp(GetTransform().Position());
}

void BotMovementController::Clear() {
    GameObjectMovementController::Clear();
    SwitchToCharacterController(false);
    navAgent->isStopped = false; // Death has stopped it, and the next life must be able to walk.
}

engine::Task<> BotMovementController::OnHeroRevived() {
    navAgent->SetEnabled(false);
    co_await engine::Delay(pauseAfterRevive);
    navAgent->SetEnabled(!useCharacterController);
    StartMovement();
}

// Effects

void VfxMovementController::MoveToPosition(const glm::vec3& position, float speed) {
    const float fraction = std::clamp(engine::Time::Delta() * speed, 0.0f, 1.0f);
    SetPosition(glm::mix(GetTransform().Position(), position, fraction));
}

} // namespace game
