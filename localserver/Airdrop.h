#pragma once
#include "localserver/World.h"

namespace localserver {

/// Counts something that a player of the airdrop did for its quests, and cleared floors for today's points.
void CountForAirdrop(World& world, Account& player, game::DailyQuestType type, Deed deed, std::int32_t times);

/// Whether this product of the store is the premium track of the pass.
bool IsAirdropPass(const std::string& product);
void GrantAirdropPass(World& world, Account& player);

} // namespace localserver
