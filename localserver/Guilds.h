#pragma once
#include "localserver/Call.h"

namespace localserver {

/// The guild that the path names; refuses what isn't there.
Guild& GuildAt(Call& call);

/// Counts something that the player did for the quests of the player's guild.
void CountForGuild(World& world, Account& player, game::DailyQuestType what, std::int32_t times);

/// The guild with everything that follows from its members and its level.
game::GameServerGuildInfo Describe(World& world, const Guild& guild);

void GiveTrophies(World& world, Account& player, std::int32_t trophies);

} // namespace localserver
