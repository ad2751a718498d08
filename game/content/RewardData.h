#pragma once
#include "game/content/RowTypes.h"

namespace game {

/// Items in a list of rewards.
struct RewardGameItemData {
    const GameItem* item = nullptr;
    int count = 0;
};

/// A piece of equipment in a list of rewards.
struct RewardEquipmentData {
    const EquipmentData* equipment = nullptr;
    int rarity = 0;
};

} // namespace game
