#pragma once
#include "engine/data/Reflect.h"

namespace game {

// What the fields of stat rows choose from.

/// How raw amounts are stored and totals are shown.
enum class StatValueFormat {
    Undefined,
    Int,        // whole numbers, halves to the even neighbour
    Float,      // stored as thousandths, shown as percent
    Float_Flat, // as it is
};
REFLECT_ENUM(StatValueFormat, Undefined, Int, Float, Float_Flat)

/// The part of a stat that a bonus goes to.
enum class StatAddedMethod { Undefined, PercentBaseBonus, BaseBonus, BaseValue, FlatBonus, PercentBonus };
REFLECT_ENUM(StatAddedMethod, Undefined, PercentBaseBonus, BaseBonus, BaseValue, FlatBonus, PercentBonus)

} // namespace game
