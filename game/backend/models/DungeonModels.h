#pragma once
#include "engine/data/JsonReader.h"
#include "engine/data/JsonWriter.h"
#include "game/backend/models/ChallengeAdventureConfig.h"
#include "game/content/DungeonProgress.h"
#include "game/content/rows/BuffRerollPaymentConfig.h"
#include "game/content/rows/DungeonConfig.h"
#include "game/content/rows/DungeonRewardConfig.h"

#include <cstdint>
#include <span>
#include <string>
#include <vector>

namespace game {

// The server's dungeons, towers and prices are the content's rows with other keys, so that both serve in one place.

/// A number that the server may leave out by sending null.
template <int None>
struct NumberOr {
    static void Read(engine::JsonReader& reader, int& value) {
        value = None;
        if (reader.Peek() == engine::Json::Kind::Null) return reader.Skip();
        reader.Read(value);
    }
    static void Write(engine::JsonWriter& writer, const int& value) {
        value == None ? writer.WriteNull() : writer.WriteInteger(value);
    }
};

// Ids of items, which the server sends as texts. One that names no item is 0: a single odd row must not hide all
// dungeons.

struct ItemIdText {
    static void Read(engine::JsonReader& reader, int& id);
    static void Write(engine::JsonWriter& writer, const int& id);
};

struct ItemIdTexts {
    static void Read(engine::JsonReader& reader, std::vector<int>& ids);
    static void Write(engine::JsonWriter& writer, const std::vector<int>& ids);
};

/// The type by its exact name or number; unknown ones are `Undefined`.
struct ExperienceGainTypeText {
    static void Read(engine::JsonReader& reader, ExperienceGainType& value);
    static void Write(engine::JsonWriter& writer, const ExperienceGainType& value);
};

struct DungeonDataModel : DungeonConfig {
    std::string note; // not shown

    DungeonDataModel() { UnlockConditionID = PlayCostItemAmount = FloorNum = -1; }

    REFLECT(DungeonDataModel, EnergyPlayCost, RewardIDs, (ID, Key{"id"}), (Name, Key{"name"}),
            (Description, Key{"description"}), (note, Optional), (IconPath, Key{"iconPath"}),
            (IsListingOnUI, Key{"isListingOnUI"}), (UnlockConditionID, Key{"unlockConditionID"}, Using<NumberOr<-1>>),
            (PlayCostItem, Key{"playCostItem"}, Using<ItemIdText>),
            (PlayCostItemAmount, Key{"playCostItemAmount"}, Using<NumberOr<-1>>),
            (FloorNum, Key{"floorNum"}, Using<NumberOr<-1>>), (DungeonID, Key{"dungeonID"}), (PowerUp, Key{"powerUp"}),
            (PowerUpMaxFloor, Key{"powerUpMaxFloor"}), (ExperiencePerPower, Key{"experiencePerPower"}),
            (ExperienceGain, Key{"experiencePerGain"}),
            (ExperienceGainType, Key{"experiencePerGainType"}, Using<ExperienceGainTypeText>),
            (BuffIDs, Key{"buffIds"}), (BuffIDsPlus, Key{"buffIDsPlus"}),
            (DungeonReviveConfigID, Key{"dungeonReviveConfigID"}),
            (BuffRerollPaymentConfigID, Key{"buffRerollPaymentConfigID"}))
};

struct DungeonRewardDataModel : DungeonRewardConfig {
    // What else the server says of the rewards; not shown
    std::vector<std::int32_t> firstRewardEquipmentRarity;
    std::vector<std::int32_t> firstRewardsRarity;
    std::vector<std::int32_t> retryRewardEquipmentRarity;

    REFLECT(DungeonRewardDataModel, (ID, Key{"id"}), RankID, (DungeonID, Key{"dungeonID"}),
            (FirstRewards, Key{"firstRewards"}, Using<ItemIdTexts>),
            (FirstRewardEquipments, Key{"firstRewardEquipments"}, Using<ItemIdTexts>),
            (RetryRewards, Key{"retryRewards"}, Using<ItemIdTexts>),
            (FirstRewardEquipmentValues, Key{"firstRewardEquipmentValues"}),
            (FirstRewardValues, Key{"firstRewardValues"}), (ModeLevel, Key{"modeLevel"}),
            (RetryRewardEquipments, Key{"retryRewardEquipments"}, Using<ItemIdTexts>),
            (RetryRewardEquipmentValues, Key{"retryRewardEquipmentValues"}),
            (RetryRewardValues, Key{"retryRewardValues"}), (firstRewardEquipmentRarity, Optional),
            (firstRewardsRarity, Optional), (retryRewardEquipmentRarity, Optional))
};

/// What opens a dungeon. The server checks it and lists the conditions that the player has met.
struct DungeonUnlockModel {
    std::int32_t ID = 0;
    std::int32_t previousDungeonId = 0;
    std::int32_t unlockedLevel = 0;
    std::string lockFormat; // takes the name of the previous dungeon
    REFLECT(DungeonUnlockModel, (ID, Key{"id"}), (previousDungeonId, Key{"previous_dungeon_id"}),
            (unlockedLevel, Key{"unlocked_level"}), (lockFormat, Key{"lock_format"}))

    bool ValidateCondition(std::span<const DungeonProgress> history) const { return false; }
    const std::string& GetLockReason() const { return lockFormat; }
};

struct DungeonPlayHistoryModel : DungeonProgress {
    REFLECT(DungeonPlayHistoryModel, (UnlockedLevel, Key{"max_level"}), (CampaignID, Key{"dungeon_id"}),
            (MaxLeveLRewardClaimed, Key{"max_level_reward_claimed"}),
            (RetryCount, Key{"retry_count"}, Using<NumberOr<0>>))
};

/// How far the player has come.
struct DungeonUserDataModel {
    std::vector<DungeonPlayHistoryModel> DungeonProgresses;
    std::vector<std::int32_t> UnlockedDungeonConditions; // ids of the conditions that are met
    REFLECT(DungeonUserDataModel, (DungeonProgresses, Key{"user_game_data"}),
            (UnlockedDungeonConditions, Key{"dungeon_condition_unlocked"}))
};

/// The price of other power-ups.
struct RerollConfigModel : BuffRerollPaymentConfig {
    std::string RerollID; // names it to the server
    REFLECT(RerollConfigModel, ID, (Limit, Key{"RerollLimit"}), RerollID, (AdsItemName, Key{"AdsItemByName"}),
            (AllowAdsReroll, Key{"RerollByAds"}), (AllowGemReroll, Key{"RerollByGem"}),
            (RerollAdPrice, Key{"AdsPrice"}), (RerolGemPrice, Key{"GemPrice"}))
};

/// The floors of the challenge tower.
struct AdventureV2Model {
    std::vector<ChallengeAdventureConfig> challenges;
    REFLECT(AdventureV2Model, challenges)
};

struct AdventureV2UserDataModel {
    std::int32_t max_floor = 0; // the highest that the player has won
    std::int32_t session_loop = 0;
    std::int32_t session_count = 0;
    std::int32_t session_reset = 0;
    REFLECT(AdventureV2UserDataModel, max_floor, session_loop, session_count, session_reset)
};

/// How far the player has come in the challenge tower.
struct AdventureV2UserData {
    AdventureV2UserDataModel user_data;
    REFLECT(AdventureV2UserData, user_data)

    const AdventureV2UserDataModel& GetAdventureChallengeProgress() const { return user_data; }
};

} // namespace game
