#pragma once
#include "game/backend/clients/GameServerClient.h"

namespace game {

/// The client of the arena's tickets and matches.
class APIArena : public GameServerClient {};

} // namespace game
