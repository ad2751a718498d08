#pragma once
#include <cstdint>
#include <string>

namespace game {

/// One reward as the rankings show it.
struct RankingRewardItemModel {
    std::string itemId; // of a content item, an equipment or a hero
    std::int32_t itemCount = 0;
    std::int32_t rarity = 0;
};

} // namespace game
