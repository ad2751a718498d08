#pragma once
#include "localserver/World.h"

namespace localserver {

/// Counts something that the player did for all quests and achievements that ask for it.
void CountForQuests(World& world, Account& player, game::DailyQuestType what, std::int32_t times = 1);

} // namespace localserver
