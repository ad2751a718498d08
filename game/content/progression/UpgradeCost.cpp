/*
 * Turns paired ids and counts into one price for the inventory to check.
 */
#include "game/content/progression/UpgradeCost.h"

#include "game/content/helpers/GameDataHelper.h"
#include "game/content/rows/GameItem.h"

namespace game {

bool HoldsCost(const IUserInventory& inventory, std::span<const int> ids, std::span<const int> counts) {
    ItemAmounts price;
    for (const auto& [item, count] : GameDataHelper::GetConsumeUpgade(ids, counts)) {
        // Cut off at 0 before the cast, which would turn -1 into 4294967295.
        price[item->ID] = static_cast<unsigned>(std::max(count, 0));
    }
    return inventory.HaveItems(price);
}

} // namespace game
