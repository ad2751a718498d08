#pragma once
#include "engine/core/Task.h"

namespace game {

/// Runs once the server answers again after an answer to a change was lost: nobody knows whether it has happened. Sends
/// what waits, and fetches the profile, what the player owns, and what is on the screen (`Refresher`).
engine::Task<> CatchUp();

} // namespace game
