#pragma once

namespace game {

/// The tutorials that begin in the lobby, one after another as features are unlocked.
class MenuTutorials {
public:
    static bool IsPending();
    static void StartPending();
};

} // namespace game
