#pragma once
#include "engine/data/Reflect.h"
#include "game/content/FieldCheck.h"

#include <algorithm>
#include <vector>

namespace game {

/// An item that pays for a revive.
struct DungeonReviveItemConfig {
    int itemId = 0;
    int amount = 0;
    int priority = 0; // not used: the order of the list counts
    REFLECT(DungeonReviveItemConfig, itemId, amount, priority)
};

/// What the revive window shows and the server charges: the last price that the player can pay. None if there is none.
template <class CanPay>
const DungeonReviveItemConfig* ChooseRevivePrice(const std::vector<DungeonReviveItemConfig>& prices, CanPay canPay) {
    const auto found = std::find_if(prices.rbegin(), prices.rend(), canPay);
    return found == prices.rend() ? nullptr : &*found;
}

/// How heroes come back to life in a dungeon.
struct DungeonReviveConfig {
    int ID = 0;
    float WaitTime = 0;    // seconds to decide
    int MaxReviveTime = 0; // revives in one run
    std::vector<DungeonReviveItemConfig> ReviveItemsConfig;
    float FreeReviveHealthPercent = 0; // after an ad
    float PayReviveHealthPercent = 0;

    REFLECT(DungeonReviveConfig, ID, WaitTime, MaxReviveTime, ReviveItemsConfig, FreeReviveHealthPercent,
            PayReviveHealthPercent)
    static constexpr FieldCheck checks[]{
        {.fields = "WaitTime FreeReviveHealthPercent PayReviveHealthPercent", .needed = true, .when = "MaxReviveTime"},
        {.fields = "FreeReviveHealthPercent PayReviveHealthPercent", .min = 0, .max = 100},
        {.fields = "ReviveItemsConfig.itemId", .linksTo = "GameItemConfig", .min = 0},
        {.fields = "ReviveItemsConfig.amount", .needed = true},
    };
};

} // namespace game
