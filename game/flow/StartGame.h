#pragma once
#include <string>

namespace game {

/// Shows the splash. All that the game asks of its servers goes to this one.
void StartGame(std::string serverUrl);

} // namespace game
