#pragma once
#include "engine/assets/Reference.h"
#include "engine/core/Component.h"
#include "game/combat/core/records/DashParameter.h"

#include <cstdint>
#include <glm/gtc/quaternion.hpp>
#include <glm/vec3.hpp>
#include <memory>
#include <optional>
#include <string>
#include <vector>

namespace game {

class AttackableUnit;
class InGameObject;

/// Carries out the moves and turns that its object has allowed. This base runs dashes and held rotations; derived
/// classes say how a step is made. Only units turn and dash. Angles are Euler angles in degrees.
class GameObjectMovementController : public engine::Component {
public:
    REFLECT(GameObjectMovementController, obstacleLayerMask)

    /// Set when the object is registered.
    engine::Ref<InGameObject> BaseGameObject;
    /// The held rotation, if any.
    std::optional<ForceRotationParameter> RotationParameters;

    /// None when the object is no unit.
    AttackableUnit* Unit() const;
    virtual float CharacterRadius() const { return 0; }
    virtual std::uint32_t GetObstacleLayerMask() const;

    /// Advances the dash and the held rotation.
    virtual void OnUpdate(float deltaTime);
    /// Forgets the dash, without its hooks, and the held rotation.
    virtual void Clear();

    // Moving
    /// One step of that length.
    virtual void MoveDirection(const glm::vec3& direction) {}
    /// One step of `direction` × `speed`.
    virtual void MoveDirection(const glm::vec3& direction, float speed) {}
    virtual void MoveToPosition(const glm::vec3& position) {}
    virtual void MoveToPosition(const glm::vec3& position, float speed) {}
    virtual void SetPosition(const glm::vec3& position);
    virtual void StartMovement() {}
    virtual void StopMovement() {}

    // Turning
    virtual void RotateToAngle(const glm::vec3& angles);
    /// Turns by the fraction `speed` × frame time of what is left.
    virtual void RotateToAngle(const glm::vec3& angles, float speed);
    virtual void SetRotation(const glm::quat& rotation);
    virtual void DoForceRotate(const ForceRotationParameter& parameters) {}

    // Dashing
    /// The running dash, or none.
    const ForceMovementParameter* MovementParameters() const { return dash ? &dash->movement : nullptr; }
    /// Starts a dash, after ending the one that runs. False when it is refused: then none of its hooks is called.
    virtual bool DoDashingJob(const DashParameter& parameter);
    /// Ends the running dash with its hook.
    virtual void StopDashing();

protected:
    virtual void DashMove(float deltaTime);
    virtual void WhileDashing(float deltaTime);
    virtual void WhenStopDashing();

    /// Makes way for a new dash. False when the end hook of the running one has started another, which stays.
    bool EndRunningDash();

    float currentForceRotationTime = 0; // seconds

private:
    struct Dash {
        ForceMovementParameter movement;
        DashParameter::Hook onDashing;
        DashParameter::Hook onStopDashing;
        std::shared_ptr<DashMetaData> progress;
        bool isMeasured = false; // up to the first obstacle that would hold it
    };

    static std::shared_ptr<Dash> PlanDash(const AttackableUnit& unit, const DashParameter& parameter);
    /// Takes back the layer and the immunity that the dash gave.
    void UndoDash(const Dash& ended) const;

    std::vector<std::string> obstacleLayerMask; // names of layers
    std::shared_ptr<Dash> dash;                 // shared, because its hooks may end or replace it
};

} // namespace game
