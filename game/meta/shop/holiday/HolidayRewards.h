#pragma once
#include "game/meta/shop/rewards/RewardCollectedPopup.h"

#include <exception>

namespace game {

/// What a day of the check-in or an item of a timed shop gives.
RewardCollectedPopupProperties HolidayRewardsOf(const auto& entry) {
    RewardCollectedPopupProperties rewards;
    for (const auto& item : entry.ItemRewards) rewards.items.emplace_back(item.ItemID, item.ItemValue);
    for (const auto& piece : entry.EquipmentRewards) {
        rewards.AddEquipment(piece.EquipmentID, piece.EquipmentRarity, piece.EquipmentValue);
    }
    return rewards;
}

/// The server's reason as a toast; the error popup when it gave none, and when the login is over.
void ToastFailure(const std::exception& failure);

} // namespace game
