#pragma once
#include "game/core/IUserInventory.h"

#include <span>

namespace game {

/// Whether the inventory holds these items in these numbers. An item without a row costs nothing.
bool HoldsCost(const IUserInventory& inventory, std::span<const int> ids, std::span<const int> counts);

/// Whether the inventory holds what a level or rarity step costs. False without a step.
template <class Step>
bool CanPay(const IUserInventory& inventory, const Step* step) {
    return step && HoldsCost(inventory, step->ItemIDs, step->ItemCounts);
}

} // namespace game
