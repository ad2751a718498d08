#pragma once
#include "engine/data/Reflect.h"

#include <cstdint>

namespace game {

/// How hard a dungeon is. The numbers are fixed.
enum class DifficultType : std::int32_t {
    Normal,
    Hard,
    Epic,
};
REFLECT_ENUM(DifficultType, Normal, Hard, Epic)

} // namespace game
