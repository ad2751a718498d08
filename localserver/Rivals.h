#pragma once
#include "localserver/World.h"

// Made-up players, so that nobody plays alone. They follow from `start.json` and are made anew at each start, so they
// take no room in the saved game, and more of them reach old saved games too.

namespace localserver {

void PopulateRivals(World& world);
Records<Account> Rivals(const World& world);

/// From 0 up to 1, and always the same for one rival and one subject: `Luck(world, id, "turnout:" + board)`.
double Luck(const World& world, std::int32_t rival, std::string_view subject);
/// From 0 to 1: how far a rival's hero has come, beside the best rival's.
double Skill(const World& world, const Account& rival);

} // namespace localserver
