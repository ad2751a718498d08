#pragma once
#include "engine/view/Camera.h"
#include "game/core/Singleton.h"

#include <map>

namespace game {

/// The role of a camera, and the tag of its object.
enum class CameraType { MainCamera, UICamera, GameCamera };
REFLECT_ENUM(CameraType, MainCamera, UICamera, GameCamera)

/// Knows the cameras of a scene by role and decides which one renders. Screens lie over all of them.
class CameraMgr final : public helper::Singleton<CameraMgr> {
public:
    REFLECT(CameraMgr)

    /// Registers the active camera that is tagged with the role, if there is one.
    void AddCamera(CameraType type);
    void RemoveCamera(CameraType type) { cameras.erase(type); }
    /// Leaves only this camera's object and the UI camera's active.
    void SetCamera(CameraType type);
    /// None when the role is not registered.
    engine::Camera* GetCamera(CameraType type) const;
    void ShowCamera(CameraType type);
    void HideCamera(CameraType type);
    /// As the UI camera sees it; none without that camera, or behind it.
    std::optional<glm::vec2> WorldToScreenPoint(const glm::vec3& point) const;

    void OnStarted() override;

private:
    std::map<CameraType, engine::Ref<engine::Camera>> cameras;
};

/// Makes the camera beside it the one that renders, as long as it exists.
class GameCamera final : public engine::Component {
public:
    REFLECT(GameCamera)

    void OnStarted() override;
    void OnDestroyed() override;

private:
    engine::Ref<CameraMgr> manager;
};

} // namespace game
