#pragma once
#include "localserver/Call.h"

namespace localserver {

/// The hero as the client gets it, with everything that it wears.
game::HeroDataModel Dressed(const Account& account, const game::HeroDataModel& hero);
game::ListHeroDataModel HeroPage(const Account& account, std::int32_t offset, std::int32_t limit);

/// A hero or an item that a request names; refuses what the player doesn't have.
game::HeroDataModel& HeroOf(Account& player, std::int32_t id);
Equipment& EquipmentOf(Account& player, std::int32_t id);

} // namespace localserver
