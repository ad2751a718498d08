#pragma once

namespace game {

/// Short ways to what many screens ask of the player's login.
class SpecialExtensionGame {
public:
    /// Whether the player has no account with the maker. Then a toast says so.
    static bool IsGuest();
    /// Ends the login and starts anew where the game loads.
    static void GoToInitSource();
};

} // namespace game
