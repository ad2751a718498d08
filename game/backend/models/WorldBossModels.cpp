/*
 * Turns a rank's parallel text lists into reward entries, for items and equipment alike. Both
 * public getters go through PairUp, and the combined getter joins their results.
 */
#include "game/backend/models/WorldBossModels.h"

#include "engine/data/Values.h"

#include <stdexcept>

namespace game {

using Rewards = std::vector<RankingRewardItemModel>;

static Rewards PairUp(const std::string& ids, const std::string& counts, const std::string& rarities) {
    std::vector<std::string> idList;
    std::vector<std::optional<std::int32_t>> countList;
    std::vector<std::optional<std::int32_t>> rarityList;
    // The && stops at the first list that fails to parse, leaving the later ones empty. The
    // failure is only reported below, at the first id that isn't empty.
    bool isReadable = engine::SetFromText(idList, ids) && engine::SetFromText(countList, counts) &&
                      engine::SetFromText(rarityList, rarities);
    // Pads short lists with empty optionals and cuts long ones. Two ids with one count therefore
    // fail at the second id, while a third count is ignored.
    countList.resize(idList.size());
    rarityList.resize(idList.size());

    Rewards rewards;
    for (std::size_t i = 0; i < idList.size(); i++) {
        // Must come before the check, so that a blank id needs no count or rarity.
        if (idList[i].empty()) continue;
        if (!isReadable || !countList[i] || !rarityList[i]) {
            throw std::invalid_argument("A world boss's reward lacks the count or rarity of " + idList[i]);
        }
        rewards.push_back({.itemId = idList[i], .itemCount = *countList[i], .rarity = *rarityList[i]});
    }
    return rewards;
}

Rewards WorldBossPersonalLeaderboardReward::GetItemRewards() const {
    return PairUp(item_ids, item_values, item_rarities);
}

Rewards WorldBossPersonalLeaderboardReward::GetEquipmentRewards() const {
    return PairUp(equipment_ids, equipment_values, equiment_rarities);
}

Rewards WorldBossPersonalRewardModel::GetRewards() const {
    Rewards rewards = GetItemRewards();
    // Items come first, then equipment; an exception from either getter leaves no partial result.
    for (RankingRewardItemModel& equipment : GetEquipmentRewards()) rewards.push_back(std::move(equipment));
    return rewards;
}

} // namespace game
