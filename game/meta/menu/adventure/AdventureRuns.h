#pragma once
#include "engine/core/Task.h"
#include "game/core/events/RunEventData.h"

namespace game {

struct AdventureConfig;
struct ChallengeAdventureConfig;

// Each has the server open a run, leaves what the battle needs in the session, and says which scene to load. A failure
// leaves the former choice as it was.
engine::Task<PlayGameEventData> OpenTowerRun(AdventureConfig tower, int floor);
engine::Task<PlayGameEventData> OpenChallengeRun(ChallengeAdventureConfig challenge);

} // namespace game
