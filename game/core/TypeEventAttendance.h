#pragma once
#include "engine/data/Reflect.h"

#include <cstdint>

namespace game {

/// How the player stands to an event.
enum class TypeEventAttendance : std::int32_t { NONE, UNAVAILABLE, AVAILABLE_JOIN, JOINED, ENDED };
REFLECT_ENUM(TypeEventAttendance, NONE, UNAVAILABLE, AVAILABLE_JOIN, JOINED, ENDED)

} // namespace game
