#pragma once
#include "engine/data/Reflect.h"

#include <cstdint>

namespace game {

/// What a hero is best at. The numbers are fixed.
enum class CharacterClass : std::int32_t { Undefined, Ranger, Support, Tanker, Assassin, Fighter };
REFLECT_ENUM(CharacterClass, Undefined, Ranger, Support, Tanker, Assassin, Fighter)

} // namespace game
