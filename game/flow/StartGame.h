#pragma once
#include "engine/core/App.h"

#include <string>

namespace game {

struct StartOptions {
    bool isForeignServer = false; // not the one that comes with the game
    std::string notice;           // for the player to confirm before the login
};

/// What the player is still to be told of this start; empty when there is nothing.
inline const engine::PerApp<std::string> startNotice;

/// Shows the splash. All that the game asks of its servers goes to this one.
void StartGame(std::string serverUrl, StartOptions options = {});

} // namespace game
