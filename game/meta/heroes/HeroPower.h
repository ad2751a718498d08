#pragma once
#include <span>

namespace game {

class Stat;

/// What a hero's stats are worth in one number, for players to compare.
int HeroPower(std::span<const Stat> stats);

} // namespace game
