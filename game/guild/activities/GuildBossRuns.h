#pragma once
#include "engine/core/Task.h"
#include "game/core/events/RunEventData.h"
#include "game/session/GuildBossItemModel.h"

#include <vector>

namespace game {

struct GuildBossData;

/// The bosses that the guild can fight, the latest first, and then a place for each that is still locked.
std::vector<GuildBossItemModel> GuildBossItemsOf(const GuildBossData& list, int currentTicket);

/// Has the server open a run against the boss, leaves what the battle needs in the session, and says which scene to
/// load. The battle begins with the health in `boss`.
engine::Task<PlayGameEventData> OpenGuildBossRun(GuildBossItemModel boss);

} // namespace game
