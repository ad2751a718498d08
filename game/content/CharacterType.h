#pragma once
#include "engine/data/Reflect.h"

#include <cstdint>

namespace game {

/// Heroes and the ranks of monsters. The numbers are fixed.
enum class CharacterType : std::int32_t { Undefined, Champion, NormalMonster, EliteMonster, BossMonster };
REFLECT_ENUM(CharacterType, Undefined, Champion, NormalMonster, EliteMonster, BossMonster)

} // namespace game
