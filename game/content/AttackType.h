#pragma once
#include "engine/data/Reflect.h"

#include <cstdint>

namespace game {

/// How a character fights, and which weapons suit it. The numbers are fixed.
enum class AttackType : std::int32_t { None, Range, Melee };
REFLECT_ENUM(AttackType, None, Range, Melee)

} // namespace game
