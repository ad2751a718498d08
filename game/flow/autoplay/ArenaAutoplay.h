#pragma once
#include "game/flow/autoplay/Autoplay.h"

namespace game {

bool IsInArenaMatch();

/// Plays the arena match that is under way through the touch controls, knowing only what its client shows. It makes
/// for the middle of the map, breaks the crates on its way and fights whom it meets. Once out, it watches to the end.
AutoplayResult AutoplayArena(engine::Play& play, const AutoplayOrder& order);

} // namespace game
