#pragma once
#include "localserver/Guilds.h"

// Rivals hold guilds, and act in those that a player has to do with. All others stand still and cost no rows.

namespace localserver {

/// From now on rivals act in this guild, until no player belongs to it, asks to join it or holds its fractions.
void WakeRivals(World& world, const Guild& guild);

/// Whether a member who is a rival counts as online just now.
bool IsRivalOnline(const World& world, const GuildMember& member);

} // namespace localserver
