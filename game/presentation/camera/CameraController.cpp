#include "game/presentation/camera/CameraController.h"

#include "game/combat/core/Walkable.h"
#include "game/combat/core/units/AttackableUnit.h"
#include "game/content/rows/CameraSettings.h"
#include "game/core/events/APIEventManager.h"
#include "game/presentation/camera/CameraMgr.h"

using namespace engine;

namespace game {
namespace {

// Metres of ground that stay in sight from the top to the bottom of a wide window.
constexpr float fightDepth = 13;
constexpr float bossFightDepth = 16; // the same with a boss, unless it appears further away
constexpr float mostFightDepth = 21;
constexpr float bossMargin = 7.5f;  // metres around a boss and the hero, for its height and the HUD
constexpr float levelMargin = 1;    // metres around the level that stay in sight
constexpr float wallMargin = 2;     // beyond its upper wall, where large figures would hide whoever stands behind them
constexpr float bossWallMargin = 4; // the same below a boss's name, in an upright window
// Canvas units that the HUD covers: its bars at the top and, in an upright window, its sticks at the bottom.
constexpr float barsHeight = 150;
constexpr float controlsHeight = 600;

bool IsWide(const Rect& window) {
    return window.width > window.height;
}

} // namespace

/// Where the rig may stand on one axis of the active zone.
static float WithinZone(float wanted, float center, float size, bool isFixed) {
    if (isFixed && center != CameraSettings::noBound) return center;
    if (size == CameraSettings::noBound) return wanted;
    return glm::clamp(wanted, center - size / 2, center + size / 2);
}

void CameraController::OnCreated() {
    SingleInstance::OnCreated();
    APIEventManager::Dispatcher().RegisterListener(EventID::RegisterBossCharacter, this,
                                                   &CameraController::OnBossAppeared);
}

void CameraController::OnBossAppeared(const Ref<AttackableUnit>& newBoss) {
    boss = newBoss;
    const float apart = boss && target ? std::abs(boss->Position().z - target->GetTransform().Position().z) : 0;
    bossDepth = std::clamp(apart + bossMargin, bossFightDepth, mostFightDepth);
}

void CameraController::LoadSettings(const CameraSettings& settings) {
    currentSettings = &settings;
    boss = nullptr;
    bossDepth = 0;
    seenDepth = fightDepth;
    upperMargin = wallMargin;
    SetCameraOffset(settings.GetCameraOffset());
    SetCameraRotation(settings.GetCameraRotation());
    smoothSpeed = settings.SmoothSpeed;
    if (Camera* camera = ShownCamera()) camera->fieldOfView = settings.FieldOfView;
}

Camera* CameraController::ShownCamera() const {
    Camera* gameCamera = CameraMgr::Instance().GetCamera(CameraType::GameCamera);
    return gameCamera ? gameCamera : MainCamera(); // The game camera registers itself only in its first frame.
}

float CameraController::Nearness(const Camera& camera) const {
    const Rect window = camera.Area();
    const glm::vec2 level = LevelSize();
    if (!IsWide(window) || level.x <= 0) return 1;
    const float halfSeen = std::tan(glm::radians(currentSettings->FieldOfView) / 2);
    const float distance = glm::length(currentSettings->GetCameraOffset());
    const float seenHeight = 2 * distance * halfSeen; // across the line of sight
    const float seenWidth = seenHeight * window.width / window.height;
    const float fightHeight = seenDepth * std::sin(glm::radians(currentSettings->CameraRotationX));
    return std::max(1.0f, std::min(seenWidth / (level.x + 2 * levelMargin), seenHeight / fightHeight));
}

float CameraController::WithinLevel(float z, const Camera& camera) const {
    const Rect window = camera.Area();
    const Projection view = camera.GetProjection();
    const float rig = GetTransform().Position().z;
    const float controls = IsWide(window) ? 0 : controlsHeight;
    const float ahead = view.OnGround({view.center.x, window.y + barsHeight}).z - rig;
    const float behind = rig - view.OnGround({view.center.x, window.y + window.height - controls}).z;
    const float lowest = behind - levelMargin;
    const float beyond = IsWide(window) ? wallMargin : upperMargin;
    const float highest = std::max(lowest, LevelSize().y + beyond - ahead);
    return std::clamp(z, lowest, highest);
}

void CameraController::SetCameraOffset(const glm::vec3& offset) {
    if (camerasHolder) camerasHolder->GetTransform().SetLocalPosition(offset);
}

void CameraController::SetCameraRotation(const glm::quat& rotation) {
    if (camerasHolder) camerasHolder->GetTransform().SetLocalRotation(rotation);
}

/// The target's, or between it and a boss who would be out of sight.
glm::vec3 CameraController::WantedPlace() const {
    constexpr float mostLean = fightDepth / 2 - 2; // metres; the hero stays in view
    constexpr float bossHeight = 2.5f;
    glm::vec3 place = target->GetTransform().Position();
    const Camera* camera = ShownCamera();
    if (!camera || !IsWide(camera->Area()) || !boss || boss->IsDead()) return place;
    place.z += std::clamp((boss->Position().z + bossHeight - place.z) / 2, -mostLean, mostLean);
    return place;
}

void CameraController::FollowTarget(float seconds) {
    if (!currentSettings || !target) return;
    const CameraSettings& row = *currentSettings;
    float fraction = std::clamp(smoothSpeed * seconds, 0.0f, 1.0f);
    if (bossDepth > 0) {
        seenDepth = glm::mix(seenDepth, bossDepth, fraction);
        upperMargin = glm::mix(upperMargin, bossWallMargin, fraction);
    }
    glm::vec3 position = glm::mix(GetTransform().Position(), WantedPlace(), fraction);
    position.x = WithinZone(position.x, row.ActiveZonePositionX, row.ActiveZoneWidth, row.FixedHorizontal);
    const float wantedZ = position.z;
    position.z = WithinZone(wantedZ, row.ActiveZonePositionZ, row.ActiveZoneHeight, row.FixedVertical);
    if (Camera* camera = ShownCamera();
        camera && LevelSize().y > 0 && row.ActiveZoneHeight != CameraSettings::noBound) {
        const float nearness = Nearness(*camera);
        camera->fieldOfView = 2 * glm::degrees(std::atan(std::tan(glm::radians(row.FieldOfView) / 2) / nearness));
        // The row's zone is for what the row's own field of view shows.
        position.z = WithinLevel(nearness > 1 || bossDepth > 0 ? wantedZ : position.z, *camera);
    }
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
