#pragma once
#include "game/core/ModelApiEvent.h"
#include "game/core/ModelApiGuildInfo.h"
#include "game/core/ModelApiNotification.h"
#include "game/core/ModelApiUserInfo.h"
#include "game/meta/menu/quests/QuestHelper.h"

#include <array>
#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <vector>

namespace game {

/// When the airdrop event runs, and whether the player takes part.
struct ModelApiAirdropConfig : ModelApiEvent {
    std::int32_t id = 0;
    std::string event_type;
    std::string event_id;
    std::string description;
    bool is_join = false;
    REFLECT_DERIVED(ModelApiAirdropConfig, ModelApiEvent, id, event_type, event_id, description, is_join)

    /// Whether the lobby has a place for it now.
    bool IsShown() const {
        const std::int64_t now = ServiceTime::CurrentUnixTime();
        return show_time_start <= now && now <= show_time_end;
    }
};

/// Today's points of one kind, and their daily cap.
struct ModelApiAirdropPoint {
    std::int32_t current = 0;
    std::int32_t max = 0;
    REFLECT(ModelApiAirdropPoint, current, max)
};

struct ModelApiAirdropPointLimit {
    ModelApiAirdropPoint nft_hero;
    ModelApiAirdropPoint normal_hero;
    ModelApiAirdropPoint bonus_owner;
    REFLECT(ModelApiAirdropPointLimit, nft_hero, normal_hero, bonus_owner)
};

/// The player's own standing.
struct ModelApiAirdropUserData : ModelApiNotification<ModelApiAirdropUserData> {
    std::int32_t rank = 0;
    std::int32_t point = 0;
    ModelApiUserInfo user;
    std::optional<ModelApiGuildInfo> guild;
    ModelApiAirdropPointLimit point_limit_per_day;
    REFLECT(ModelApiAirdropUserData, rank, point, user, guild, point_limit_per_day)
};

// Quests

enum class AirdropQuestType : std::int32_t { Normal, DailyNormal, Nft, DailyNft };
REFLECT_ENUM(AirdropQuestType, Normal, DailyNormal, Nft, DailyNft)

struct ModelApiAirdropQuestData {
    QuestGotoType type{};
    std::string quest_id;
    std::int32_t zumbopoint = 0;
    std::int32_t process = 0;   // to be reached
    std::int32_t processed = 0; // reached so far
    bool daily = false;
    bool use_nft = false;
    bool claimed = false;
    bool can_claim = false;
    bool isLocked = false; // set by the quest panel while the event is not running
    REFLECT(ModelApiAirdropQuestData, type, quest_id, zumbopoint, process, processed, daily, use_nft, claimed,
            can_claim, isLocked)
};
using AirdropQuestList = std::vector<std::shared_ptr<ModelApiAirdropQuestData>>;

/// The player's quest book.
struct ModelApiAirdropQuest : ModelApiNotification<ModelApiAirdropQuest> {
    std::int64_t daily_expired_time = 0;
    AirdropQuestList normal_quests, daily_normal_quests, nft_quests, daily_nft_quests;
    REFLECT(ModelApiAirdropQuest, daily_expired_time, normal_quests, daily_normal_quests, nft_quests, daily_nft_quests)

    /// In the order of `AirdropQuestType`.
    std::array<AirdropQuestList*, 4> Lists() {
        return {&normal_quests, &daily_normal_quests, &nft_quests, &daily_nft_quests};
    }
    bool CanClaim() const;
    static bool CanClaim(const AirdropQuestList& quests);
    void MarkAsClaimed(const std::vector<std::string>& questIds);
};

struct ModelApiAirdropQuestClaim {
    std::int32_t rank = 0;
    std::int32_t point = 0; // the new total
    std::vector<std::string> has_claimed;
    REFLECT(ModelApiAirdropQuestClaim, rank, point, has_claimed)
};

// Ranking

struct ModelApiAirdropRankingData {
    std::int32_t rank = 0;
    std::int32_t user_id = 0;
    std::int32_t point = 0;
    std::optional<ModelApiGuildInfo> guild;
    ModelApiUserInfo user;
    REFLECT(ModelApiAirdropRankingData, rank, user_id, point, guild, user)

    std::string GetName() const { return user.GetName("User " + std::to_string(user_id)); }
};

struct ModelApiAirdropRanking {
    ModelApiAirdropRankingData user_rank;
    std::vector<ModelApiAirdropRankingData> list_ranks;
    REFLECT(ModelApiAirdropRanking, user_rank, list_ranks)
};

/// One row of the reward table. Never sent.
struct ModelApiAirdropReward {
    int rank = 0;
};

// Battle pass

/// Rewards as lists that pair by position.
struct AirdropRewardLists {
    std::vector<std::int32_t> item_ids, item_rarities, item_values;
    std::vector<std::int32_t> equipment_ids, equipment_rarities, equipment_values;
    REFLECT(AirdropRewardLists, item_ids, item_rarities, item_values, equipment_ids, equipment_rarities,
            equipment_values)

    /// Appends the equipment to the items. Lists of unequal length are cut to the shortest.
    void MergeEquipment();
};

struct ModelApiAirdropBattlePassConfig : AirdropRewardLists { // the rewards come with the premium track
    std::int32_t day_to_unlock = 0;
    std::int32_t point_per_level = 0;
    std::int32_t level = 0;
    std::string iap_package;
    float iap_price = 0;
    std::vector<std::int32_t> level_unlock; // milestone levels, ascending
    REFLECT_DERIVED(ModelApiAirdropBattlePassConfig, AirdropRewardLists, day_to_unlock, point_per_level, level,
                    iap_package, iap_price, level_unlock)

    std::int32_t LevelOf(std::int32_t points) const { return point_per_level == 0 ? 0 : points / point_per_level; }
};

enum class AirdropBattlePassRewardType : std::int32_t { Normal, Advance };
REFLECT_ENUM(AirdropBattlePassRewardType, Normal, Advance)

/// What one level gives on one track.
struct ModelApiAirdropBattlePassData : AirdropRewardLists {
    std::string id;
    std::int32_t level = 0;
    bool claimed = false;
    bool can_claim = false;
    AirdropBattlePassRewardType type{};
    REFLECT_DERIVED(ModelApiAirdropBattlePassData, AirdropRewardLists, id, level, claimed, can_claim, type)
};
using AirdropBattlePassRows = std::vector<std::shared_ptr<ModelApiAirdropBattlePassData>>;

struct ModelApiAirdropBattlePass : ModelApiNotification<ModelApiAirdropBattlePass> {
    std::int32_t level = 0;
    std::int32_t point = 0;
    std::int32_t next_time_unlock_level = 0;
    std::int32_t next_unlock_level = 0;
    bool has_bought_advance = false;
    ModelApiAirdropBattlePassConfig config;
    AirdropBattlePassRows rewards;
    REFLECT(ModelApiAirdropBattlePass, level, point, next_time_unlock_level, next_unlock_level, has_bought_advance,
            config, rewards)

    /// None for an unknown id.
    ModelApiAirdropBattlePassData* GetReward(const std::string& id) const;
};

/// One entry of the premium track's summary. Never sent.
struct ModelApiAirdropBattlePassReward {
    int id = 0;
    int rarity = 0;
    int value = 0;
    bool is_bonus = false;
};

} // namespace game
