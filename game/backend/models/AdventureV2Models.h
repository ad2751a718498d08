#pragma once
#include "game/backend/models/RunModels.h"

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

namespace game {

// What the server answers about challenges that were played.

/// One line of a challenge's ranking.
struct AdventureV2Rank {
    std::int32_t rank = 0;
    std::shared_ptr<DataEventUser> user;
    std::shared_ptr<DataEventGuild> guild;
    std::int64_t time = 0; // seconds that the run took
    std::string challenge_id;
    std::int32_t hero_id = 0;
    REFLECT(AdventureV2Rank, rank, user, guild, time, challenge_id, hero_id)
};

struct AdventureV2LeaderboardModel {
    std::vector<AdventureV2Rank> list_ranks;
    std::shared_ptr<AdventureV2Rank> user_rank; // the player's own
    REFLECT(AdventureV2LeaderboardModel, list_ranks, user_rank)
};

/// What a challenge gives.
struct AdventureV2Reward {
    struct Item {
        std::int32_t amount = 0;
        std::int32_t item_id = 0;
        std::int32_t item_rarity = 0;
        REFLECT(Item, amount, item_id, item_rarity)
    };
    std::vector<Item> item_drop;
    std::vector<Item> equipment_drop;
    REFLECT(AdventureV2Reward, item_drop, equipment_drop)
};

/// The answer to a finished run.
struct AdventureV2EndgameModel {
    bool reward_claimed = false;
    AdventureV2Reward reward_drop;
    REFLECT(AdventureV2EndgameModel, reward_claimed, reward_drop)
};

/// The answer to a claimed place in the ranking.
using AdventureV2ClaimRewardModel = AdventureV2Reward;

} // namespace game
