#pragma once
#include "engine/data/OrderedMap.h"
#include "game/content/RowTypes.h"
#include "game/content/UpStat.h"

#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace game {

/// What rows list in two places, brought together.
class GameDataHelper {
public:
    // Lists in one text, such as "401002;402001". Rows have them as lists already; this is for texts from elsewhere.
    // Throws `ContentError` for a piece that is no number.
    static std::vector<int> GetIds(std::string_view keys);
    static std::vector<UpStatFLoat> GetStatByString(std::string_view ids, std::string_view values);
    /// Ids that are texts stand between hyphens.
    static std::vector<std::string> GetStringIds(std::string_view keys);

    /// Pairs ids with values, as far as both go.
    static std::vector<UpStatFLoat> GetStats(std::span<const int> ids, std::span<const float> values);
    /// The items that an upgrade takes, with their numbers. Ids without a row are left out.
    static engine::OrderedMap<const GameItem*, int> GetConsumeUpgade(std::span<const int> ids,
                                                                     std::span<const int> counts);

    /// Tells everybody who shows the inventory that an upgrade, or taking something apart, has changed it.
    static void UpgradebleSuccess();
};

} // namespace game
