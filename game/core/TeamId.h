#pragma once
#include "engine/data/Reflect.h"

#include <cstdint>

namespace game {

/// The side that something in a battle is on. None means any side in searches.
enum class TeamId : std::int32_t { None = 0, Neutral = 1, TeamA = 2, TeamMonster = 3, TeamB = 5 };
REFLECT_ENUM(TeamId, None, Neutral, TeamA, TeamMonster, TeamB)

} // namespace game
