#pragma once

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
};

} // namespace game
