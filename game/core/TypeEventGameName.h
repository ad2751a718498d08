#pragma once
#include "engine/data/Reflect.h"

#include <cstdint>

namespace game {

/// The live events, as their tabs name them. The numbers are fixed.
enum class TypeEventGameName : std::int32_t {
    CALENDAR,
    TOURNAMENT,
    MONSTER_DEFEAT,
    BEGINNER,
    LUCKY_SPIN,
    ZUMBO_RACING,
    SURVIVAL,
    WORLD_BOSS,
};
REFLECT_ENUM(TypeEventGameName, CALENDAR, TOURNAMENT, MONSTER_DEFEAT, BEGINNER, LUCKY_SPIN, ZUMBO_RACING, SURVIVAL,
             WORLD_BOSS)

} // namespace game
