#pragma once
#include "engine/data/OrderedMap.h"
#include "game/content/RowTypes.h"
#include "game/content/UpStat.h"

#include <span>
#include <vector>

namespace game {

/// What rows list in two places, brought together.
class GameDataHelper {
public:
    /// Pairs ids with values, as far as both go.
    static std::vector<UpStatFLoat> GetStats(std::span<const int> ids, std::span<const float> values);
    /// The items that an upgrade takes, with their numbers. Ids without a row are left out.
    static engine::OrderedMap<const GameItem*, int> GetConsumeUpgade(std::span<const int> ids,
                                                                     std::span<const int> counts);

    /// Tells everybody who shows the inventory that an upgrade, or taking something apart, has changed it.
    static void UpgradebleSuccess();
};

} // namespace game
