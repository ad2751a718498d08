#pragma once
#include "game/backend/models/ArenaModels.h"
#include "localserver/World.h"

namespace localserver {

/// What a player brings to the arena, as the match server wants it.
struct Fighter {
    game::MatchPlayerHeroData hero;
    game::MatchPlayerWeaponData weapon;
    std::int32_t skin = 0;
    std::int32_t level = 0;
    float skill_haste = 0; // percent
    REFLECT(Fighter, hero, weapon, skin, level, skill_haste)
};

/// With the stats that the game shows for this hero and all that it wears. Refuses a hero without a weapon.
Fighter FighterOf(const game::HeroDataModel& dressedHero);

game::ArenaMatchPlayerData SeatOf(const Account& account, const Fighter& fighter);

/// Puts bots on the free seats of a match: rivals of about this level, with heroes as different as can be. The order of
/// the seats, which decides who starts where, changes with the match.
void FillSeats(const World& world, const std::string& match, int level, std::size_t count,
               std::vector<game::ArenaMatchPlayerData>& seats);

} // namespace localserver
