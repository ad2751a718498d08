/*
 * Holds the data exchanged about world bosses: the season, the bosses with the player's run count,
 * single runs, two rankings and the rewards earned from them. A running boss refers to its lasting
 * configuration by id, and runs and player ranking rows refer to a boss by id. The structs are
 * plain data listed for reflection; little is computed here. Player rewards arrive as parallel
 * texts and are parsed anew on each call of a reward getter, while guild rewards carry only a rank
 * text, trophies and a boss order.
 */
#pragma once
#include "engine/data/Json.h"
#include "game/backend/models/IDataApiEventGame.h"
#include "game/backend/models/LeaderboardModels.h"
#include "game/backend/models/RankingRewardItemModel.h"

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <vector>

namespace game {

// Seasons and their bosses. All times are Unix seconds.

struct WorldBossSeasonData : TimedEventData {
    std::int32_t id = 0;
    // Signed 32 bits of Unix seconds end at 2147483647, in January 2038.
    std::int32_t time_start = 0;
    std::int32_t time_end = 0;
    std::int32_t show_time_start = 0;
    std::int32_t show_time_end = 0;
    std::string code; // names the season in requests
    std::string play_cost_item;
    std::int32_t play_cost_item_amount = 0;
    REFLECT(WorldBossSeasonData, id, time_start, time_end, show_time_start, show_time_end, code, play_cost_item,
            play_cost_item_amount)

protected:
    // Code that asks through TimedEventData gets time_start and time_end from these two overrides,
    // widened to 64 bits. The show_time pair plays no part in them.
    std::int64_t StartTime() const override { return time_start; }
    std::int64_t EndTime() const override { return time_end; }
};

struct WorldBossSeasonModel {
    // Test it before use. Copies of this model share one season object, so a change made through
    // one copy shows in the others.
    std::shared_ptr<WorldBossSeasonData> season; // none between seasons
    REFLECT(WorldBossSeasonModel, season)
};

struct WorldBossTopUser {
    std::int32_t user_id = 0;
    std::string user_name;
    // A float holds every whole number only up to 16777216; beyond that neighbouring totals can
    // become equal. Don't use it to tell close results apart.
    float total_damage = 0;
    REFLECT(WorldBossTopUser, user_id, user_name, total_damage)
};

struct WorldBossModelExtraData {
    WorldBossTopUser top;
    // Starts at 0, so a health bar that divides hp by it has to check first. With hp 250 and
    // max_hp 1000 the bar stands at a quarter.
    float max_hp = 0;
    // Differs from WorldBossModel::id. A boss with id 57 and boss_id 3 takes its banner and lock
    // text from the configuration whose id is 3.
    std::int32_t boss_id = 0; // of its `WorldBossConfigModel`
    std::int32_t reset_at = 0;
    std::string boss_name;
    std::int32_t limit_per_day = 0; // of runs
    REFLECT(WorldBossModelExtraData, top, max_hp, boss_id, reset_at, boss_name, limit_per_day)
};

/// A boss that all players fight together.
struct WorldBossModel {
    std::int32_t id = 0; // names the boss in every request
    std::int32_t dungeon_id = 0;
    WorldBossModelExtraData extra_data;
    float hp = 0;          // left
    std::int32_t date = 0; // when the fight began
    bool latest = false;
    std::int32_t no = 0;
    std::int32_t order = 0;
    std::string code;
    std::int32_t time_remain = 0; // seconds
    bool is_dead = false;
    REFLECT(WorldBossModel, id, dungeon_id, extra_data, hp, date, latest, no, order, code, time_remain, is_dead)
};

/// What is the same for a boss in every season.
struct WorldBossConfigModel {
    // Matched by boss_id in the extra data of a running boss, not by the id that requests use.
    std::int32_t id = 0;
    std::string boss_name;
    std::string code;
    float hp = 0;
    std::int32_t reset_time_day = 0;
    std::string boss_banner; // address of the picture
    std::int32_t dungeon_i_d = 0;
    std::int32_t limit_per_day = 0; // of runs
    std::int32_t buff_time = 0;
    std::string lock_description;
    std::int32_t order = 0;
    // A third kind of id beside this row's own id and that of the running boss; they are all plain
    // integers, so the compiler won't catch a mix-up.
    std::int32_t in_game_world_boss_id = 0; // of the boss's character row
    REFLECT(WorldBossConfigModel, id, boss_name, code, hp, reset_time_day, boss_banner, dungeon_i_d, limit_per_day,
            buff_time, lock_description, order, in_game_world_boss_id)
};

struct WorldBossUserData {
    std::int64_t date = 0;
    std::int32_t count = 0; // runs of the player
    REFLECT(WorldBossUserData, date, count)
};

struct WorldBossListModel {
    // The two lists differ in kind and needn't pair by position: join them through
    // extra_data.boss_id and the configuration's id.
    std::vector<WorldBossModel> current_bosses;
    std::vector<WorldBossConfigModel> all_boss;
    WorldBossUserData user_data;
    REFLECT(WorldBossListModel, current_bosses, all_boss, user_data)
};

/// A run against a boss.
struct WorldBossGameModel {
    std::int32_t id = 0; // names the run in its report
    std::int32_t damage = 0;
    bool ended = false;
    // Kept as raw JSON, so readers must check for the keys and types they expect.
    engine::Json extra_data;
    std::int32_t world_boss_id = 0;
    std::int32_t user_id = 0;
    REFLECT(WorldBossGameModel, id, damage, ended, extra_data, world_boss_id, user_id)
};

// The ranking of players

/// What one rank earns, in lists of texts that pair by position: "101001;101002".
struct WorldBossPersonalLeaderboardReward {
    std::int32_t id = 0;
    std::string rank; // as it is shown
    // Position ties the three item lists together. Ids "101001;101002", values "5;1" and rarities
    // "0;2" mean five of 101001 with rarity 0 and one of 101002 with rarity 2. An edit to one list
    // needs the same edit in the other two.
    std::string item_ids;
    std::string item_values; // how many
    std::string item_rarities;
    // Pairs with equipment_ids and equipment_values. The spelling is also used in the REFLECT list
    // and in GetEquipmentRewards, so a rename has to cover them together.
    std::string equiment_rarities;
    std::string equipment_ids;
    std::string equipment_values; // how many
    std::int32_t trophies = 0;
    std::int32_t boss_order = 0;
    REFLECT(WorldBossPersonalLeaderboardReward, id, rank, item_ids, item_values, item_rarities, equiment_rarities,
            equipment_ids, equipment_values, trophies, boss_order)

    // Fail when a reward lacks its count or rarity.
    std::vector<RankingRewardItemModel> GetItemRewards() const;
    // Each call parses the texts again and returns a new vector, so keep the result when it is
    // needed repeatedly. Empty id lists give an empty vector; a missing partner throws
    // std::invalid_argument, which the caller has to expect.
    std::vector<RankingRewardItemModel> GetEquipmentRewards() const;
};

struct WorldBossPersonalLeaderboardUserData : BaseLeaderboardUserData {
    REFLECT_DERIVED(WorldBossPersonalLeaderboardUserData, BaseLeaderboardUserData)

    std::string GetName() const { return GetUserName(); }
    const std::string& GetAvatarUrl() const { return GetUserAvatarUrl(); }
};

struct WorldBossPersonalLeaderboardGuildExtraData {
    std::string description;
    std::string guild_symbol;
    REFLECT(WorldBossPersonalLeaderboardGuildExtraData, description, guild_symbol)
};

struct WorldBossPersonalLeaderboardGuildData : BaseLeaderboardGuildData {
    // Typed, unlike the raw JSON extra_data of the ranking row that contains this guild.
    WorldBossPersonalLeaderboardGuildExtraData extra_data;
    REFLECT_DERIVED(WorldBossPersonalLeaderboardGuildData, BaseLeaderboardGuildData, extra_data)
};

struct WorldBossPersonalLeaderboardRankData {
    std::int32_t id = 0;
    std::string guild_id;
    std::int32_t user_id = 0;
    engine::Json extra_data;
    std::int32_t total_damage = 0;
    std::int32_t world_boss_id = 0;
    bool claimed = false;
    std::int32_t hero_id = 0;
    WorldBossPersonalLeaderboardUserData user;
    WorldBossPersonalLeaderboardGuildData guild;
    std::int32_t rank = 0;
    // The row's GetRewards reads the item lists only. Equipment has to be asked for through this
    // member's GetEquipmentRewards.
    WorldBossPersonalLeaderboardReward reward;
    REFLECT(WorldBossPersonalLeaderboardRankData, id, guild_id, user_id, extra_data, total_damage, world_boss_id,
            claimed, hero_id, user, guild, rank, reward)

    std::vector<RankingRewardItemModel> GetRewards() const { return reward.GetItemRewards(); }
};

struct WorldBossPersonalLeaderboardModel {
    std::vector<WorldBossPersonalLeaderboardRankData> ranks;
    // A separate copy of the player's row, not a pointer into ranks: changing claimed in one place
    // leaves the other as it was. Check that it has a value before reading it.
    std::optional<WorldBossPersonalLeaderboardRankData> userRank; // none while the player has no rank
    REFLECT(WorldBossPersonalLeaderboardModel, ranks, userRank)
};

/// What the player has earned with one boss.
struct WorldBossPersonalRewardModel {
    using Reward = WorldBossPersonalLeaderboardReward;
    // Adds the claim time to the base's player details; 0 is the value before anything is filled
    // in.
    struct ExtraData : BaseLeaderboardUserExtraData {
        std::int32_t has_claimed_reward_at = 0;
        REFLECT_DERIVED(ExtraData, BaseLeaderboardUserExtraData, has_claimed_reward_at)
    };
    // Close to a ranking row, but without rank and reward, which stand one level up, and with the
    // hero added. Its extra_data is typed here instead of raw JSON.
    struct UserData {
        std::int32_t id = 0;
        std::string guild_id;
        std::int32_t user_id = 0;
        ExtraData extra_data;
        std::int32_t total_damage = 0;
        std::int32_t world_boss_id = 0;
        bool claimed = false;
        std::int32_t hero_id = 0;
        BaseLeaderboardUserData user;
        BaseLeaderboardGuildData guild;
        BaseLeaderboardHeroData hero; // who fought
        REFLECT(UserData, id, guild_id, user_id, extra_data, total_damage, world_boss_id, claimed, hero_id, user, guild,
                hero)
    };

    std::int32_t rank = 0;
    // The same type as in the ranking, so the pairing rules and exceptions of its text lists apply
    // here too.
    Reward reward;
    UserData user_data;
    bool show_claim = false; // the reward waits for the player
    REFLECT(WorldBossPersonalRewardModel, rank, reward, user_data, show_claim)

    std::vector<RankingRewardItemModel> GetItemRewards() const { return reward.GetItemRewards(); }
    std::vector<RankingRewardItemModel> GetEquipmentRewards() const { return reward.GetEquipmentRewards(); }
    // Parses both groups, so one faulty equipment entry also withholds the items. Call
    // GetItemRewards if the items should be had regardless.
    std::vector<RankingRewardItemModel> GetRewards() const; // both
};

// The ranking of guilds

struct WorldBossGuildLeaderbaordExtraData {
    std::string description;
    std::string guild_symbol;
    std::string contract_address;
    REFLECT(WorldBossGuildLeaderbaordExtraData, description, guild_symbol, contract_address)
};

struct WorldBossGuildLeaderboardOwnerData {
    std::string name;
    REFLECT(WorldBossGuildLeaderboardOwnerData, name)

    const std::string& GetOwnerName() const { return name; }
};

struct WorldBossGuildLeaderboardData : BaseLeaderboardGuildData {
    WorldBossGuildLeaderbaordExtraData extra_data;
    // Only the owner's name is carried here; the owner's id is found in the guild data of
    // WorldBossGuildRewardModel.
    WorldBossGuildLeaderboardOwnerData owner;
    REFLECT_DERIVED(WorldBossGuildLeaderboardData, BaseLeaderboardGuildData, extra_data, owner)
};

struct WorldBossGuildLeaderboardRewardData {
    std::int32_t id = 0;
    std::string rank; // as it is shown
    // Unlike a player's reward, a guild's has no item or equipment lists, so there is nothing to
    // parse and no getter that can throw.
    std::int32_t trophies = 0;
    std::int32_t boss_order = 0;
    REFLECT(WorldBossGuildLeaderboardRewardData, id, rank, trophies, boss_order)
};

struct WorldBossGuildLeaderboardRankData {
    std::string guild_id;
    std::int32_t max_total_damage = 0;
    WorldBossGuildLeaderboardData guild;
    // The number of this guild's place, whereas reward.rank is a text for display. Sort and
    // compare by this one.
    std::int32_t rank = 0;
    WorldBossGuildLeaderboardRewardData reward;
    REFLECT(WorldBossGuildLeaderboardRankData, guild_id, max_total_damage, guild, rank, reward)
};

struct WorldBossGuildLeaderboardModel {
    std::vector<WorldBossGuildLeaderboardRankData> ranks;
    // Held apart from ranks, as its own copy, and to be tested before use.
    std::optional<WorldBossGuildLeaderboardRankData> guildRank; // none while the player's guild has no rank
    REFLECT(WorldBossGuildLeaderboardModel, ranks, guildRank)
};

/// What the player's guild has earned with one boss.
struct WorldBossGuildRewardModel {
    // Has the same four fields as WorldBossGuildLeaderboardRewardData, but as an unrelated type
    // with capitalised names. One can't be assigned to the other without copying field by field.
    struct Reward {
        std::int32_t Id = 0;
        std::string Rank; // as it is shown
        std::int32_t Trophies = 0;
        std::int32_t BossOrder = 0;
        REFLECT(Reward, Id, Rank, Trophies, BossOrder)
    };
    struct Quests {
        std::int32_t date = 0;
        std::vector<std::string> quest_ids;
        REFLECT(Quests, date, quest_ids)
    };
    struct WorldBoss {
        std::int32_t id = 0;
        std::int32_t rank = 0;
        std::int32_t trophy = 0;
        std::int32_t claimed_at = 0;
        REFLECT(WorldBoss, id, rank, trophy, claimed_at)
    };
    struct ExtraData {
        Quests quests;
        // One entry for each boss result kept with the guild. Find an entry by its id, as nothing
        // here promises an order or that a given boss is present.
        std::vector<WorldBoss> world_boss;
        std::string description;
        std::string guild_symbol;
        std::string contract_address;
        REFLECT(ExtraData, quests, world_boss, description, guild_symbol, contract_address)
    };
    struct GuildData {
        std::string id;
        std::string name;
        std::string guild_kovex_id;
        std::int32_t owner_id = 0;
        ExtraData extra_data;
        std::int32_t trophy = 0;
        std::int32_t coin_donated = 0;
        std::int32_t gem_donated = 0;
        std::int32_t level = 0;
        std::int32_t member_count = 0;
        std::int32_t rank = 0; // among all guilds
        REFLECT(GuildData, id, name, guild_kovex_id, owner_id, extra_data, trophy, coin_donated, gem_donated, level,
                member_count, rank)
    };

    // The place reached with this boss. It is independent of guild_data.rank: a guild may be 2nd
    // here and 40th among all guilds.
    std::int32_t rank = 0;
    Reward reward;
    GuildData guild_data;
    // Defaults to false, so no claim is offered until an answer has set it.
    bool show_claim = false; // the reward waits for the player
    REFLECT(WorldBossGuildRewardModel, rank, reward, guild_data, show_claim)
};

} // namespace game
