#pragma once
#include "engine/data/Reflect.h"
#include "game/backend/models/IDataApiEventGame.h"
#include "game/backend/models/RewardModels.h"
#include "game/backend/models/RunModels.h"

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <vector>

namespace game {

// Play events. All times are Unix seconds.

/// A hero that an event asks for.
struct EventConditionData {
    std::string id;
    std::int32_t heroId = 0; // of its content row
    REFLECT(EventConditionData, id, heroId)
};

/// What one rank of an event earns. The items stand in lists that pair by position.
struct DataEventLeaderboardReward {
    std::int32_t Rank = 0;
    std::string EventID;
    std::vector<std::int32_t> ItemIDs;
    std::vector<std::int32_t> ItemValues; // how many
    std::vector<std::int32_t> ItemRarities;
    std::string EquipmentIDs; // a single id; anything else stands for none
    std::int32_t EquipmentValues = 0;
    std::int32_t EquipmentRarities = 0;
    std::int32_t GuildTrophies = 0;
    std::optional<std::int32_t> Token; // a content item
    std::optional<std::int32_t> TokenValues;
    REFLECT(DataEventLeaderboardReward, Rank, EventID, ItemIDs, ItemValues, ItemRarities, EquipmentIDs, EquipmentValues,
            EquipmentRarities, GuildTrophies, Token, TokenValues)
};

/// An event with runs of its own, for which players are ranked.
struct BaseEventModel : TimedEventData {
    std::string EventType; // "RaceEvent" and "SurvivalEvent" are played
    std::string EventID;
    std::string Description;
    std::int64_t DateTimeStart = 0;
    std::int64_t DateTimeEnd = 0;
    std::int32_t PlayCostItem = 0; // a content item
    std::int32_t PlayCostItemAmount = 0;
    std::int32_t DungeonID = 0;
    std::int32_t Limit = 0; // of runs
    std::string LimitPer;
    std::string PlayCostForFreePlay;
    std::optional<std::int32_t> PlayCostForFreePlayAmount;
    std::vector<DataEventLeaderboardReward> rewards;
    std::int32_t play_count = 0;
    bool claimed = false; // the player has the reward
    std::int64_t ShowTimeStart = 0;
    std::int64_t ShowTimeEnd = 0;
    std::vector<std::string> ConditionIDs; // the player's hero must meet one of them
    std::vector<EventConditionData> ConditionsList;
    REFLECT(BaseEventModel, EventType, EventID, Description, DateTimeStart, DateTimeEnd, PlayCostItem,
            PlayCostItemAmount, DungeonID, Limit, LimitPer, PlayCostForFreePlay, PlayCostForFreePlayAmount, rewards,
            play_count, claimed, ShowTimeStart, ShowTimeEnd, ConditionIDs, ConditionsList)

    std::int32_t RemainPlayNum() const { return Limit - play_count; }
    bool IsEndAndNotStillClaim() const { return IsEnded() && !claimed && play_count > 0; }

    /// The conditions that count, in their order.
    std::vector<EventConditionData> GetEventConditionData() const;
    /// Whether the selected hero may take part; see `game/session/`.
    bool CanPlay() const;
    /// The names of the heroes that may take part, the first few.
    std::string GetHeroCondition() const;

protected:
    std::int64_t StartTime() const override { return DateTimeStart; }
    std::int64_t EndTime() const override { return DateTimeEnd; }
    bool IsJoined() const override { return play_count > 0; }
};

// The ranking of an event, of either family

struct DataEventLeaderboardExtraData {
    std::string hero_id;
    bool finished = false;                                    // reached the end of the race
    std::shared_ptr<MonsterDefeatExtraData> monster_defeated; // shared with whoever goes on counting
    REFLECT(DataEventLeaderboardExtraData, hero_id, finished, monster_defeated)
};

/// One row of the ranking.
struct DataEventLeaderboard {
    using User = DataEventUser;
    using ExtraData = DataEventLeaderboardExtraData;

    std::int32_t id = 0;
    std::int32_t group = 0;
    std::string event_id;
    std::int32_t user_id = 0;
    std::int64_t time = 0; // seconds that the run took
    std::int32_t rank = 0;
    bool claimed = false;
    std::optional<ExtraData> extra_data;
    User user;
    DataEventGuild guild;
    REFLECT(DataEventLeaderboard, id, group, event_id, user_id, time, rank, claimed, extra_data, user, guild)

    std::string GetName() const;
    const std::string& AvatarCode() const { return user.extra_data.avatar_code; }
    const std::string& GuildAvatarSymbol() const { return guild.extra_data.guild_symbol; }
};

struct ModelApiEventLeaderboard {
    std::vector<std::shared_ptr<DataEventLeaderboard>> leaderboard;
    std::vector<DataEventLeaderboardReward> rewards;
    REFLECT(ModelApiEventLeaderboard, leaderboard, rewards)

    /// The player's own row, if there is one; see `game/session/`.
    std::shared_ptr<DataEventLeaderboard> GetMyLeaderboard() const;
};

// Monster-defeat events

/// What one rank of a monster-defeat event earns.
struct MonsterItemRewardData {
    std::string EventID;
    std::string RewardID;
    std::string SlotRewardID;
    std::int32_t Rank = 0;
    std::int32_t GuildTrophies = 0;
    std::optional<std::int32_t> Token; // a content item
    std::optional<std::int32_t> TokenValues;
    std::vector<ItemRewardData> ItemRewards;
    std::vector<ItemRewardData> EquipmentRewards;
    REFLECT(MonsterItemRewardData, EventID, RewardID, SlotRewardID, Rank, GuildTrophies, Token, TokenValues,
            ItemRewards, EquipmentRewards)
};

/// An event that counts how many monsters of one kind the player defeats in ordinary runs.
struct ModelApiMonsterDefeat : TimedEventData {
    std::string EventID;
    std::int64_t DateTimeStart = 0;
    std::int64_t DateTimeEnd = 0;
    std::int64_t ShowTimeStart = 0;
    std::int64_t ShowTimeEnd = 0;
    std::string EventName;
    std::int32_t MonsterID = 0; // of its content row
    std::string BannerID;
    std::int32_t GuildLvRequired = 0;
    std::string RewardID;
    std::string ShortDescription;
    std::string LongDescription;
    std::string PlayCostItem;
    std::int32_t PlayCostItemAmount = 0;
    std::vector<std::string> ModeContain;
    std::vector<MonsterItemRewardData> rewards;
    std::int32_t play_count = 0;
    bool claimed = false;                             // the player has the reward
    bool is_end = false;                              // closed by the server
    std::optional<MonsterDefeatExtraData> extra_data; // only of players who joined
    REFLECT(ModelApiMonsterDefeat, EventID, DateTimeStart, DateTimeEnd, ShowTimeStart, ShowTimeEnd, EventName,
            MonsterID, BannerID, GuildLvRequired, RewardID, ShortDescription, LongDescription, PlayCostItem,
            PlayCostItemAmount, ModeContain, rewards, play_count, claimed, is_end, extra_data)

    bool IsJoinedEvent() const { return extra_data.has_value(); }
    bool IsEndAndNotStillClaim() const { return is_end && !claimed && IsJoinedEvent(); }

protected:
    std::int64_t StartTime() const override { return DateTimeStart; }
    std::int64_t EndTime() const override { return DateTimeEnd; }
    bool IsJoined() const override { return IsJoinedEvent(); }
};

} // namespace game
