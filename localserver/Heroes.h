#pragma once
#include "localserver/Call.h"

namespace localserver {

/// The hero as the client gets it, with everything that it wears.
game::HeroDataModel Dressed(const Account& account, const game::HeroDataModel& hero);
game::ListHeroDataModel HeroPage(const World& world, const Account& account, std::int32_t offset, std::int32_t limit);

/// A hero or an item that a request names; refuses what the player doesn't have.
game::HeroDataModel& HeroOf(Account& player, std::int32_t id);
Equipment& EquipmentOf(Account& player, std::int32_t id);

/// The hero of the request's "hero_id": an own one that isn't lent out, or a rented one.
game::HeroDataModel PlayableHero(Call& call);
/// The same without the rented ones, ready to be changed.
game::HeroDataModel& OwnHero(Call& call);

} // namespace localserver
