#pragma once
#include "engine/data/Reflect.h"

#include <cstdint>

namespace game {

/// The slot that an item is worn in. Only the weapon belongs to a single hero.
enum class EquipmentType : std::int32_t {
    Undefined = 0,
    Weapon = 1,
    Gloves = 3,
    Armor = 4,
    Boots = 5,
    Necklace = 6,
    Backpack = 7,
    Hat = 8,
    Pet = 9,
    Ring = 10,
};
REFLECT_ENUM(EquipmentType, Undefined, Weapon, Gloves, Armor, Boots, Necklace, Backpack, Hat, Pet, Ring)

} // namespace game
