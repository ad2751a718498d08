#pragma once
#include "engine/core/Task.h"

#include <string>
#include <vector>

namespace game {

/// Takes the player to the room of the current ticket, whose match must be happening: stores its address, shows the
/// loading screens with these notes and loads the arena. A failure is shown, and leads to the lobby.
/// False after a failure, or when the player is already on the way.
engine::Task<bool> EnterArenaRoom(std::vector<std::string> notes = {});

} // namespace game
