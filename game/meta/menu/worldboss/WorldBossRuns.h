#pragma once
#include "engine/core/Task.h"
#include "game/core/events/RunEventData.h"

#include <string>

namespace game {

struct WorldBossModel;

/// Has the server open a run of the selected hero against the boss, leaves what the battle needs in the session, and
/// says which scene to load. The battle begins with the health in `boss`.
engine::Task<PlayGameEventData> OpenWorldBossRun(std::string seasonCode, WorldBossModel boss);

} // namespace game
