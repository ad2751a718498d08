#pragma once
#include "engine/assets/Reference.h"
#include "engine/view/Camera.h"
#include "game/core/Singleton.h"

namespace game {

class AttackableUnit;
struct CameraSettings;

/// The battle camera's rig: follows a target with a lag, within the active zone of the floor's camera row.
/// Lives with the battle's scene, and stands still until it has both a row and a target.
///
/// A wide window brings it nearer, as far as the level's width and a fight fit in; then it also leans towards a boss.
/// In an upright one it keeps the level out from under the controls.
class CameraController final : public core::Singleton<CameraController> {
public:
    enum class UpdateType { Update, LateUpdate, FixedUpdate };

    UpdateType updateType = UpdateType::LateUpdate;
    engine::Ref<engine::Camera> mainCamera;
    engine::Ref<engine::SceneObject> camerasHolder; // carries the cameras, with the row's offset and tilt
    float smoothSpeed = 10;                         // fraction of the gap that a second closes
    engine::Ref<engine::SceneObject> target;
    REFLECT(CameraController, updateType, mainCamera, camerasHolder, smoothSpeed, target)

    const CameraSettings* CurrentSettings() const { return currentSettings; }
    engine::Camera* MainCamera() const { return mainCamera.Get(); }

    void LoadSettings(const CameraSettings& settings);
    void SetTarget(engine::SceneObject* newTarget) { target = newTarget; }
    void StopFollowingTarget() { target = nullptr; }
    void SetSmoothSpeed(float speed) { smoothSpeed = speed; }
    void SetCameraOffset(const glm::vec3& offset);
    void SetCameraRotation(const glm::quat& rotation);
    /// One step towards the target. The frame loop calls it as `updateType` says.
    void FollowTarget(float seconds);

    void OnCreated() override;
    void OnFrame() override;
    void OnLateFrame() override;
    void OnPhysicsStep() override;

private:
    void OnBossAppeared(const engine::Ref<AttackableUnit>& newBoss);
    engine::Camera* ShownCamera() const;
    /// How much nearer than its row says.
    float Nearness(const engine::Camera& camera) const;
    float WithinLevel(float z, const engine::Camera& camera) const;
    glm::vec3 WantedPlace() const;

    const CameraSettings* currentSettings = nullptr;
    engine::Ref<AttackableUnit> boss; // the latest of this floor
    float seenDepth = 0;              // metres of ground from the top to the bottom of a wide window
    float bossDepth = 0;              // the same from a boss on, also when it has fallen; 0 before
    float upperMargin = 0;            // metres beyond the upper wall of an upright window's level that may be in sight
};
REFLECT_NAMED_ENUM(CameraController::UpdateType, Update, LateUpdate, FixedUpdate)

} // namespace game
