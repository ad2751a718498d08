#pragma once
#include "engine/data/Reflect.h"

#include <cstdint>

namespace game {

/// One line of the rewards of events and offers.
struct ItemRewardData {
    std::int32_t ItemID = 0;
    std::int32_t ItemValue = 0;
    std::int32_t ItemRarity = 0;
    REFLECT(ItemRewardData, ItemID, ItemValue, ItemRarity)
};

/// The same for equipment.
struct SpeicalShopEquipmentRewardData {
    std::int32_t EquipmentID = 0;
    std::int32_t EquipmentValue = 0; // how many
    std::int32_t EquipmentRarity = 0;
    REFLECT(SpeicalShopEquipmentRewardData, EquipmentID, EquipmentValue, EquipmentRarity)
};

} // namespace game
