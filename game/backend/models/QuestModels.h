#pragma once
#include "engine/data/Reflect.h"

#include <cstdint>
#include <string>
#include <utility>
#include <vector>

namespace game {

/// What a daily quest is about.
enum class DailyQuestType : std::int32_t {
    Shop,
    Hero,
    Equipment,
    Weapon,
    Dungeon,
    Activity,
    Energy,
    Adventure,
    DonateGem,
    DonateGold,
    GuildBoss,
};
REFLECT_ENUM(DailyQuestType, Shop, Hero, Equipment, Weapon, Dungeon, Activity, Energy, Adventure, DonateGem, DonateGold,
             GuildBoss)

/// A daily quest. Rewards pair with their amounts and rarities by position.
struct DailyQuestDataModel {
    std::int32_t id = 0;
    std::string quest_id; // names the quest in progress and claims
    DailyQuestType type{};
    std::string description_eng;
    std::vector<std::int32_t> item_id;
    std::vector<std::int32_t> item_value;
    std::vector<std::int32_t> item_rarity;
    std::vector<std::int32_t> equipment_id;
    std::vector<std::int32_t> equipment_value;
    std::vector<std::int32_t> equipment_rarity;
    std::int32_t quantity = 0; // how often the task is to be done
    std::string Status;        // contains "Active" for the quests of today
    REFLECT(DailyQuestDataModel, id, quest_id, type, description_eng, item_id, item_value, item_rarity, equipment_id,
            equipment_value, equipment_rarity, quantity, Status)

    /// The first item with its amount, or the first piece of equipment with its rarity; -1 and -1 for none.
    std::pair<std::int32_t, std::int32_t> GetReward() const;
};

/// The player's progress on a daily quest.
struct DailyQuestUserDataModel {
    std::string id; // the `quest_id`
    bool claimed = false;
    std::int32_t processed = 0;
    REFLECT(DailyQuestUserDataModel, id, claimed, processed)
};

/// The player's progress on an achievement; its text and reward are content. Screens that claim it mark it here.
struct AchievementDataModel {
    std::string ID;
    std::string QuestID;
    std::int32_t Process = 0; // to be reached
    bool can_claim = false;
    bool claimed = false;
    std::int32_t processed = 0; // reached so far
    REFLECT(AchievementDataModel, ID, QuestID, Process, can_claim, claimed, processed)
};

} // namespace game
