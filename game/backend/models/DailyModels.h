#pragma once
#include "engine/data/Reflect.h"
#include "game/backend/models/IDataApiEventGame.h"
#include "game/backend/models/RewardModels.h"

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

namespace game {

// Daily rewards. What a day grants stands in lists that pair by position.

struct DayRewardData {
    std::int32_t day = 0; // claims the reward
    std::vector<std::string> item_ids;
    std::vector<std::int32_t> item_values; // how many
    std::vector<std::int32_t> item_rarities;
    std::vector<std::string> equipment_ids;
    std::vector<std::int32_t> equipment_values; // how many
    std::vector<std::int32_t> equipment_rarities;
    std::string hero_id; // of a hero's content row, empty for none
    bool claimed = false;
    bool can_claim = false; // now
    REFLECT(DayRewardData, day, item_ids, item_values, item_rarities, equipment_ids, equipment_values,
            equipment_rarities, hero_id, claimed, can_claim)
};

struct DailyRewardData {
    std::vector<DayRewardData> beginner_rewards;
    std::vector<DayRewardData> daily_rewards;
    std::int32_t today = 0;
    std::int64_t now = 0; // the server's time in Unix milliseconds
    REFLECT(DailyRewardData, beginner_rewards, daily_rewards, today, now)
};

/// One reward that the player got.
struct ClaimedDailyRewardData {
    std::string id; // of a content item, an equipment or a hero
    std::int32_t amount = 0;
    std::optional<std::int32_t> rarity;
    std::optional<std::int32_t> level;
    REFLECT(ClaimedDailyRewardData, id, amount, rarity, level)
};

struct DailyRewardDatas {
    std::vector<ClaimedDailyRewardData> rewards;
    REFLECT(DailyRewardDatas, rewards)
};

struct ClaimDailyRewardData {
    std::int32_t id = 0;
    std::int32_t user_id = 0;
    std::int32_t days = 0;
    std::int32_t day = 0; // the claimed one
    DailyRewardDatas data;
    REFLECT(ClaimDailyRewardData, id, user_id, days, day, data)
};

// The holiday check-in

struct LunarCheckInRewardData {
    std::int32_t ID = 0;
    std::string heroId;   // of a hero's content row, empty for none
    std::int32_t Day = 0; // checks in
    bool SpecialDay = false;
    bool IsClaimed = false;
    bool CanClaim = false;       // now
    std::int64_t CanClaimAt = 0; // Unix seconds
    std::vector<ItemRewardData> ItemRewards;
    std::vector<SpeicalShopEquipmentRewardData> EquipmentRewards;
    REFLECT(LunarCheckInRewardData, ID, heroId, Day, SpecialDay, IsClaimed, CanClaim, CanClaimAt, ItemRewards,
            EquipmentRewards)
};

/// An event with a reward for each day on which the player looks in.
struct LunarCheckInData {
    std::int32_t ID = 0;
    std::string EventType;
    std::string EventId; // checks in
    // Unix seconds
    std::int64_t DateTimeStart = 0;
    std::int64_t DateTimeEnd = 0;
    std::int64_t ShowTimeStart = 0;
    std::int64_t ShowTimeEnd = 0;
    std::string IconEvent;
    std::string ThemeEvent;
    std::string NameEvent;
    std::int32_t CurrentDay = 0; // of the player
    std::vector<LunarCheckInRewardData> Rewards;
    REFLECT(LunarCheckInData, ID, EventType, EventId, DateTimeStart, DateTimeEnd, ShowTimeStart, ShowTimeEnd, IconEvent,
            ThemeEvent, NameEvent, CurrentDay, Rewards)
};

// The online gift wheel

/// One piece of the wheel.
struct OnlineGiftItemData {
    std::string id;
    std::vector<std::string> item_ids;
    std::vector<std::int32_t> item_values; // how many
    std::vector<std::int32_t> item_rarities;
    std::vector<std::string> equipment_ids;
    std::vector<std::int32_t> equipment_values; // how many
    std::vector<std::int32_t> equipment_rarities;
    std::string hero_id; // of a hero's content row, empty for none
    REFLECT(OnlineGiftItemData, id, item_ids, item_values, item_rarities, equipment_ids, equipment_values,
            equipment_rarities, hero_id)
};

/// Today's wheel. It stands among the running events without dates of its own.
struct OnlineGiftData : IDataApiEventGame {
    std::vector<OnlineGiftItemData> data; // in the order of the wheel
    std::int32_t claimed_count = 0;       // rolls of today
    std::int32_t day = 0;
    std::int32_t last_claimed = 0;
    bool can_roll = false;      // now
    std::int32_t next_roll = 0; // seconds until then
    std::int32_t max_roll_per_day = 0;
    REFLECT(OnlineGiftData, data, claimed_count, day, last_claimed, can_roll, next_roll, max_roll_per_day)

    bool HasSpinEvent() const { return claimed_count < max_roll_per_day; }
    engine::DateTime StartDate() const override { return engine::minDateTime; }
    engine::DateTime EndDate() const override { return engine::minDateTime; }
};

using OnlineGiftResultItemData = ClaimedDailyRewardData;

struct OnlineGiftRollResultData {
    std::vector<OnlineGiftResultItemData> rewards;
    std::int32_t reward_id = 0; // the piece that won, counted from 1
    REFLECT(OnlineGiftRollResultData, rewards, reward_id)
};

/// A buff for the hero that the player earns by watching ads.
struct DailyAdBuffData {
    std::string BuffID;
    std::string Description;
    std::string IconPath;
    float EffectValue = 0;
    std::int64_t EffectTime = 0; // seconds
    std::int32_t AdPrice = 0;    // ads for one claim
    std::int32_t Limit = 0;      // claims in a day
    std::int32_t CurrentClaim = 0;
    std::int32_t InGameBuffId = 0; // of its content row
    bool AffectCampaignMode = false;
    bool AffectAdventureMode = false;
    bool AffectGuildBossMode = false;
    bool AffectWorldBossMode = false;
    bool AffectSurvivalMode = false;
    std::int64_t AffectAt = 0; // when it began, in Unix seconds; 0: never
    std::string AdItemName;    // the placement of its ad; empty for none

    /// Seconds left by the server's clock, below 0 once it is over.
    float RemainDuration() const;
    bool IsAffecting() const { return RemainDuration() > 0; }
};

} // namespace game
