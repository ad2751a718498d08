#pragma once
#include "localserver/Scores.h"

namespace localserver {

/// This week's events, as the player sees them.
std::vector<game::BaseEventModel> EventsOf(World& world, Account& player);
Board BoardOf(const game::BaseEventModel& event);

/// Counts kills for the events that the player has joined.
void ReportKills(World& world, Account& player, const std::vector<game::MonsterDefeatExtraData>& kills);

} // namespace localserver
