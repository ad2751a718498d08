#pragma once

namespace engine {
class SceneObject;
}

namespace game {

/// Keeps players out whom the operators don't want to have in now. Each check shows the player why and is true when it
/// did: the caller stops there.
class DevelopObjectManager {
public:
    /// Whether the app is too old. Fails when the operators' settings don't tell.
    static bool CheckForUpdate();
    static bool CheckForMaintainMode();
    static bool CheckGuildMaintainingMode();

    /// Where the newest version is to be had.
    static void OnGoToUpdate();

    /// Switches the log on or off.
    static void ActiveLogMode(bool active);
    static bool enableLogger(); // as last switched here
    /// A second from now, brings the object's popup or screen in front of everything else.
    static void SetOverrideSorting(engine::SceneObject& object);
};

} // namespace game
