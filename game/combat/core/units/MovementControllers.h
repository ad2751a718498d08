#pragma once
#include "engine/core/Task.h"
#include "engine/navigation/NavigationAgent.h"
#include "engine/physics/CharacterMover.h"
#include "game/combat/core/units/GameObjectMovementController.h"

namespace game {

/// Moves a hero by direct steps that slide along walls. Once sent to a point, the hero follows its agent and ignores
/// steps and dashes until the component is enabled again.
class CharacterMovementController : public GameObjectMovementController {
public:
    REFLECT_DERIVED(CharacterMovementController, GameObjectMovementController, characterController, agent)

    void OnEnabled() override;

    float CharacterRadius() const override { return agent ? agent->radius : 0; }
    void MoveDirection(const glm::vec3& direction) override;
    void MoveDirection(const glm::vec3& direction, float speed) override;
    /// At the speed that the agent had last.
    void MoveToPosition(const glm::vec3& position) override;
    void MoveToPosition(const glm::vec3& position, float speed) override;
    void StopMovement() override;
    void DoForceRotate(const ForceRotationParameter& parameters) override;
    bool DoDashingJob(const DashParameter& parameter) override;

private:
    bool FollowsAgent() const { return agent && agent->IsEnabled(); }

    engine::Ref<engine::CharacterMover> characterController;
    engine::Ref<engine::NavigationAgent> agent; // optional
};

/// Walks a monster to points with its agent; only while it dashes does it take direct steps.
class BotMovementController : public GameObjectMovementController {
public:
    REFLECT_DERIVED(BotMovementController, GameObjectMovementController, characterController, navAgent)

    void OnCreated() override;

    engine::NavigationAgent& Agent() const { return *navAgent; }
    void SwitchToCharacterController(bool use);

    float CharacterRadius() const override { return navAgent->radius; }
    void MoveDirection(const glm::vec3& direction) override;
    void MoveDirection(const glm::vec3& direction, float speed) override;
    void MoveToPosition(const glm::vec3& position) override;
    void MoveToPosition(const glm::vec3& position, float speed) override;
    void StartMovement() override;
    void StopMovement() override;
    bool DoDashingJob(const DashParameter& parameter) override;
    void Clear() override;

protected:
    void WhenStopDashing() override;

private:
    bool FollowsAgent() const { return !useCharacterController && navAgent && navAgent->IsActive(); }
    void SetAgentStopped(bool isStopped);
    engine::Task<> OnHeroRevived();

    engine::Ref<engine::CharacterMover> characterController;
    engine::Ref<engine::NavigationAgent> navAgent;
    bool useCharacterController = false;
};

/// Lets an effect trail after a point.
class VfxMovementController : public GameObjectMovementController {
public:
    REFLECT_DERIVED(VfxMovementController, GameObjectMovementController)

    using GameObjectMovementController::MoveToPosition;
    /// Closes the fraction `speed` × frame time of the distance.
    void MoveToPosition(const glm::vec3& position, float speed) override;
};

} // namespace game
