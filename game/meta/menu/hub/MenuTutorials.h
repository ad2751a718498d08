#pragma once

namespace game {

/// The tutorials that begin in the lobby, one after another as features are unlocked.
class MenuTutorials {
public:
    /// Tells the tutorials where the buttons of the lobby and of the chapters are.
    static void AddControls();
    static bool IsPending();
    static void StartPending();
};

} // namespace game
