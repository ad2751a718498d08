#pragma once
#include "engine/core/Task.h"

namespace game {

/// Fetches the equipment and the profile after a change that the server has accepted. The change stands even if that
/// fails, so failures are only logged.
engine::Task<> ReloadBelongings();

} // namespace game
