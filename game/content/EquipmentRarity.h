#pragma once
#include "engine/data/Reflect.h"

#include <cstdint>

namespace game {

/// How rare an item is by nature. The numbers are fixed.
enum class EquipmentRarity : std::int32_t { Undefined, Common, Rare, Epic, Legendary, Ancient };
REFLECT_ENUM(EquipmentRarity, Undefined, Common, Rare, Epic, Legendary, Ancient)

} // namespace game
