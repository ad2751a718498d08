#pragma once
#include "localserver/World.h"

// Blockchain heroes. No chain stands behind them here: all that a token is follows from its number and `tokens.json`.

namespace localserver {

game::NftDataModel DrawToken(const World& world, int character, std::int32_t token);

/// The heroes that come with a maker's account.
void GiveFirstTokens(World& world, Account& account);

/// Their tokens stand in no account, since rivals never play them.
std::vector<std::int32_t> RivalsWithTokens(const World& world);
std::int32_t TokenIdOfRival(std::int32_t rival);

/// Anybody's blockchain hero, with its weapon and no other gear; none for other ids.
std::optional<game::HeroDataModel> FindToken(const World& world, std::int32_t hero);

} // namespace localserver
