#include "game/presentation/camera/CameraController.h"

#include "game/content/rows/CameraSettings.h"
#include "game/presentation/camera/CameraMgr.h"

using namespace engine;

namespace game {

/// Where the rig may stand on one axis of the active zone.
static float WithinZone(float wanted, float center, float size, bool isFixed) {
    if (isFixed && center != CameraSettings::noBound) return center;
    if (size == CameraSettings::noBound) return wanted;
    return glm::clamp(wanted, center - size / 2, center + size / 2);
}

void CameraController::LoadSettings(const CameraSettings& settings) {
    currentSettings = &settings;
    SetCameraOffset(settings.GetCameraOffset());
    SetCameraRotation(settings.GetCameraRotation());
    smoothSpeed = settings.SmoothSpeed;
    Camera* gameCamera = CameraMgr::Instance().GetCamera(CameraType::GameCamera);
    if (!gameCamera) gameCamera = MainCamera(); // The game camera registers itself only in its first frame.
    if (gameCamera) gameCamera->fieldOfView = settings.FieldOfView;
}

void CameraController::SetCameraOffset(const glm::vec3& offset) {
    if (camerasHolder) camerasHolder->GetTransform().SetLocalPosition(offset);
}

void CameraController::SetCameraRotation(const glm::quat& rotation) {
    if (camerasHolder) camerasHolder->GetTransform().SetLocalRotation(rotation);
}

void CameraController::FollowTarget(float seconds) {
    if (!currentSettings || !target) return;
    const CameraSettings& row = *currentSettings;
    float fraction = std::clamp(smoothSpeed * seconds, 0.0f, 1.0f);
    glm::vec3 position = glm::mix(GetTransform().Position(), target->GetTransform().Position(), fraction);
    position.x = WithinZone(position.x, row.ActiveZonePositionX, row.ActiveZoneWidth, row.FixedHorizontal);
    position.z = WithinZone(position.z, row.ActiveZonePositionZ, row.ActiveZoneHeight, row.FixedVertical);
    GetTransform().SetPosition(position);
}

void CameraController::OnFrame() {
    if (updateType == UpdateType::Update) FollowTarget(Time::Delta());
}

void CameraController::OnLateFrame() {
    if (updateType == UpdateType::LateUpdate) FollowTarget(Time::Delta());
}

void CameraController::OnPhysicsStep() {
    if (updateType == UpdateType::FixedUpdate) FollowTarget(Time::Delta());
}

} // namespace game
