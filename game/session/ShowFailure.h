#pragma once
#include "engine/core/Task.h"

namespace game {

/// Waits for something that the player has asked for. A failure is shown and ends there; a cancellation is passed on.
engine::Task<> ShowFailure(engine::Task<> asked);

} // namespace game
