#pragma once
#include "engine/data/Json.h"

#include <cstdint>
#include <string>
#include <vector>

namespace game {

/// The coins of one floor.
struct CoinDrop {
    std::int32_t floor = 0;
    std::int32_t amount = 0;
    std::string item_id;          // of the currency
    std::int32_t drop_number = 0; // drops that the amount is spread over
    REFLECT(CoinDrop, floor, amount, item_id, drop_number)
};

struct ItemDrop {
    std::int32_t floor = 0;
    std::int32_t amount = 0;
    std::string item_id;
    REFLECT(ItemDrop, floor, amount, item_id)
};

struct EquipmentDrop {
    std::int32_t floor = 0;
    std::int32_t amount = 0;
    std::string item_id;
    std::int32_t item_rarity = 0;
    REFLECT(EquipmentDrop, floor, amount, item_id, item_rarity)
};

/// The loot that the server has planned for a run.
/// What the forest dealer's wheel gives on one cleared floor. It is paid only when the report names that floor.
struct DealerDrop {
    std::int32_t floor = 0;
    std::int32_t amount = 0;
    std::string item_id;
    bool isWon = false; // the player has spun the wheel; known to the game alone until the report
    REFLECT(DealerDrop, floor, amount, item_id)
};

struct DropData {
    std::vector<CoinDrop> coin_drop;
    std::vector<ItemDrop> item_drop;
    std::vector<EquipmentDrop> equipment_drop;
    std::vector<DealerDrop> dealer_drop;
    REFLECT(DropData, coin_drop, item_drop, equipment_drop, dealer_drop)
};

/// One run as the server keeps it.
struct DungeonGameModel {
    std::int32_t id = 0; // `game_id` of its reports
    std::int32_t user_id = 0;
    bool reward_claimed = false;
    DropData data;
    REFLECT(DungeonGameModel, id, user_id, reward_claimed, data)
};

/// How many monsters of a kind were defeated.
struct MonsterDefeatExtraData {
    std::int32_t monster_id = 0;
    std::int32_t killed = 0;
    REFLECT(MonsterDefeatExtraData, monster_id, killed)
};

/// What the client reports of a run.
struct DungeonEventData {
    std::int32_t time = 0;
    std::int32_t floor = 0;
    std::string hero_id;
    std::vector<MonsterDefeatExtraData> monster_defeated;
    REFLECT(DungeonEventData, time, floor, hero_id, monster_defeated)
};

/// The player in a row of a ranking: `DataEventLeaderboard::User`.
struct DataEventUser {
    struct ExtraData {
        std::string avatar_code;
        std::string nickname;
        REFLECT(ExtraData, avatar_code, nickname)
    };
    std::int32_t id = 0;
    ExtraData extra_data;
    REFLECT(DataEventUser, id, extra_data)
};

struct DataEventGuildExtraData {
    std::string guild_symbol;
    REFLECT(DataEventGuildExtraData, guild_symbol)
};

/// The guild in a row of a ranking.
struct DataEventGuild {
    std::string id;
    std::int32_t rank = 0;
    std::string name;
    std::int32_t level = 0;
    std::string avatar;
    DataEventGuildExtraData extra_data;
    REFLECT(DataEventGuild, id, rank, name, level, avatar, extra_data)
};

/// A run against a guild's boss.
struct GuildNewBossGameData {
    std::int32_t id = 0; // of the run
    std::int32_t damage = 0;
    bool ended = false;
    engine::Json extra_data;
    std::int32_t guild_boss_id = 0;
    std::string guild_id;
    std::int32_t user_id = 0;
    REFLECT(GuildNewBossGameData, id, damage, ended, extra_data, guild_boss_id, guild_id, user_id)
};

struct GuildEndGameBossData {
    std::int32_t id = 0;
    std::string guild_id;
    std::int32_t user_id = 0;
    engine::Json extra_data;
    std::int32_t damage = 0;
    std::int32_t guild_boss_id = 0;
    bool ended = false;
    REFLECT(GuildEndGameBossData, id, guild_id, user_id, extra_data, damage, guild_boss_id, ended)
};

struct SearchedUserExtraData {
    std::string nickname;
    std::string avatar_code;
    std::string guild_id;
    std::string guild_name;
    REFLECT(SearchedUserExtraData, nickname, avatar_code, guild_id, guild_name)
};

/// Another player.
struct SearchedUserData {
    std::int32_t id = 0;
    std::string name;
    std::string kovex_id;
    SearchedUserExtraData extra_data;
    REFLECT(SearchedUserData, id, name, kovex_id, extra_data)

    std::string GetDisplayName() const;
};

} // namespace game
