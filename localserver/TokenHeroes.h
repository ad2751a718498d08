#pragma once
#include "localserver/World.h"

// Blockchain heroes. No chain stands behind them here: all that a token is follows from its number and `tokens.json`.

namespace localserver {

game::NftDataModel DrawToken(const World& world, int character, std::int32_t token);

/// The heroes that come with a maker's account.
void GiveFirstTokens(World& world, Account& account);

/// A blockchain hero as its owner has it, whoever that is; none for other ids.
const game::HeroDataModel* FindToken(const World& world, std::int32_t hero);

} // namespace localserver
