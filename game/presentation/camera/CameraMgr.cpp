/*
 * Maps roles to cameras and switches between them by activating and deactivating their objects.
 * SetCamera looks up a missing role on demand; a GameCamera uses this to take over when it starts
 * and to hand back to the main camera when it is destroyed.
 */
#include "game/presentation/camera/CameraMgr.h"

using namespace engine;

namespace game {

void CameraMgr::OnStarted() {
    AddCamera(CameraType::MainCamera);
    AddCamera(CameraType::UICamera);
}

void CameraMgr::AddCamera(CameraType type) {
    for (Camera* camera : FindAll<Camera>(true)) {
        const SceneObject& object = camera->GetObject();
        // An object that SetCamera has switched off is skipped here, so a camera that is to come
        // back must stay in the map.
        if (!object.IsActive() || object.tag != EnumName(type)) continue;
        cameras[type] = camera;
        return;
    }
}

void CameraMgr::SetCamera(CameraType type) {
    if (!GetCamera(type)) AddCamera(type);
    for (const auto& [role, camera] : cameras) {
        if (camera) camera->GetObject().SetActive(role == type || role == CameraType::UICamera);
    }
}

Camera* CameraMgr::GetCamera(CameraType type) const {
    auto found = cameras.find(type);
    return found == cameras.end() ? nullptr : found->second.Get();
}

void CameraMgr::ShowCamera(CameraType type) {
    if (Camera* camera = GetCamera(type)) camera->SetEnabled(true);
}

void CameraMgr::HideCamera(CameraType type) {
    if (Camera* camera = GetCamera(type)) camera->SetEnabled(false);
}

std::optional<glm::vec2> CameraMgr::WorldToScreenPoint(const glm::vec3& point) const {
    Camera* camera = GetCamera(CameraType::UICamera);
    auto seen = camera ? camera->ToCanvas(point) : std::nullopt;
    return seen ? std::optional(seen->place) : std::nullopt;
}

void GameCamera::OnStarted() {
    manager = &CameraMgr::Instance();
    manager->SetCamera(CameraType::GameCamera);
}

void GameCamera::OnDestroyed() {
    if (!manager) return;
    // Removal comes first, so that SetCamera leaves the departing camera's object alone and a
    // later game camera is searched for anew.
    manager->RemoveCamera(CameraType::GameCamera);
    manager->SetCamera(CameraType::MainCamera);
}

} // namespace game
