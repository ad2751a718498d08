#pragma once
#include "engine/data/DateTime.h"
#include "game/backend/models/AccountModels.h"
#include "game/backend/models/RunModels.h"

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <utility>
#include <vector>

namespace game {

// The guild itself

struct GuildInfoExtraData {
    std::int32_t rank = 0;
    std::string image;
    std::string guild_symbol;
    std::string description;
    std::string contract_address;
    REFLECT(GuildInfoExtraData, rank, image, guild_symbol, description, contract_address)
};

struct GuildInfoOwnerData {
    std::int32_t id = 0;
    std::string name;
    REFLECT(GuildInfoOwnerData, id, name)
};

/// A guild's runs against its bosses.
struct BossTicket {
    std::int32_t total = 0;
    std::int32_t used = 0;
    REFLECT(BossTicket, total, used)
};

/// What a guild level costs and gives.
struct LevelUpConfig {
    std::int32_t level = 0;
    std::int32_t trophies = 0; // to reach it
    std::int32_t gem = 0;      // to reach it
    std::int32_t slot = 0;
    std::int32_t quest = 0;
    std::int32_t boss = 0;
    std::int32_t bossTicket = 0;
    std::int32_t max_trophies_user_donate = 0; // that one member can earn in a day
    std::int32_t max_trophies_perDay = 0;
    REFLECT(LevelUpConfig, level, trophies, gem, slot, quest, boss, bossTicket, max_trophies_user_donate,
            max_trophies_perDay)
};

/// What a guild expects of its members.
struct MinimumTrophyConfig {
    std::int32_t guild_level = 0;
    std::int32_t min_trophy = 0;
    std::int32_t days_per_check = 0;
    std::int32_t request_timeout = 0;
    REFLECT(MinimumTrophyConfig, guild_level, min_trophy, days_per_check, request_timeout)
};

/// A guild as the game server keeps it. Its seats and fractions are with the share platform.
struct GameServerGuildInfo {
    std::string id; // the game server's own
    std::string name;
    std::string guild_kovex_id; // the share platform's
    std::int32_t owner_id = 0;
    GuildInfoExtraData extra_data;
    std::int32_t trophy = 0;
    std::int32_t coin_donated = 0;
    std::int32_t gem_donated = 0;
    std::int32_t rank = 0;
    std::int32_t level = 0;
    std::int32_t member_count = 0;
    BossTicket boss_ticket;
    GuildInfoOwnerData owner;
    std::optional<LevelUpConfig> next_level; // none at the top
    std::int32_t slot = 0;
    MinimumTrophyConfig minimum_trophy_config;
    REFLECT(GameServerGuildInfo, id, name, guild_kovex_id, owner_id, extra_data, trophy, coin_donated, gem_donated,
            rank, level, member_count, boss_ticket, owner, next_level, slot, minimum_trophy_config)
};

/// What the game keeps with a guild on the share platform.
struct GuildInfoMetadata {
    std::string description;
    std::string avatar;
    std::int32_t rank = 0;
    std::int32_t level = 0;
    double trophies = 0;
    REFLECT(GuildInfoMetadata, description, avatar, rank, level, trophies)
};

struct GuildDonateData {
    std::int64_t date = 0;
    std::int32_t trophy_amount = 0; // earned by this donation
    REFLECT(GuildDonateData, date, trophy_amount)
};

struct DonateResultExtraData : GuildInfoExtraData {
    GuildDonateData donate;
    REFLECT_DERIVED(DonateResultExtraData, GuildInfoExtraData, donate)
};

/// The guild after a donation.
struct DonateResultData {
    std::string id;
    std::string name;
    std::string guild_kovex_id;
    std::int32_t owner_id = 0;
    DonateResultExtraData extra_data;
    std::int32_t trophy = 0;
    std::int32_t coin_donated = 0;
    std::int32_t gem_donated = 0;
    std::int32_t level = 0;
    std::int32_t member_count = 0;
    std::int32_t rank = 0;
    REFLECT(DonateResultData, id, name, guild_kovex_id, owner_id, extra_data, trophy, coin_donated, gem_donated, level,
            member_count, rank)
};

/// One way to donate.
struct DonateConfig {
    std::string item_id;
    std::int32_t quantity = 0;
    std::int32_t trophies = 0; // earned by it
    REFLECT(DonateConfig, item_id, quantity, trophies)
};

struct GuildGameConfigData {
    std::vector<DonateConfig> donate_config;
    std::vector<LevelUpConfig> level_up_config;
    REFLECT(GuildGameConfigData, donate_config, level_up_config)
};

// Members

struct GuildMemberUserModelData {
    std::int32_t id = 0;
    std::string name;
    SearchedUserExtraData extraData;
    REFLECT(GuildMemberUserModelData, id, name, extraData)
};

struct GuildMemberModelData {
    std::int32_t id = 0;
    std::string role;
    std::int32_t user_id = 0;
    std::int32_t trophy = 0;
    GuildMemberUserModelData user;
    bool is_banned = false; // kicked
    REFLECT(GuildMemberModelData, id, role, user_id, trophy, user, is_banned)
};

/// The trophies that a member brought lately.
struct MemberTrophiesInfo {
    std::int32_t day_check = 0; // days that count
    std::int32_t amount = 0;
    REFLECT(MemberTrophiesInfo, day_check, amount)
};

struct MemberUserInfoExtraData {
    std::string avatar_code;
    REFLECT(MemberUserInfoExtraData, avatar_code)
};

struct MemberUserInfo {
    std::int32_t id = 0;
    std::string name;
    std::string address; // of the wallet
    std::string kovex_id;
    std::string guest_id;
    bool is_banned = false;
    MemberUserInfoExtraData extra_data;
    std::int32_t gold = 0;
    std::int32_t energy = 0;
    REFLECT(MemberUserInfo, id, name, address, kovex_id, guest_id, is_banned, extra_data, gold, energy)
};

/// A member as somebody sees it who may want to kick it.
struct GuildMemberInfo {
    bool can_kick = false;
    MemberTrophiesInfo trophies_check;
    MemberUserInfo user;
    REFLECT(GuildMemberInfo, can_kick, trophies_check, user)
};

// Requests to join

struct GuildUserJoinRequestExtraData {
    std::string nickname;
    std::string avatar_code;
    std::string leaderboard_intro;
    REFLECT(GuildUserJoinRequestExtraData, nickname, avatar_code, leaderboard_intro)
};

struct GuildUserJoinRequestData {
    std::int32_t id = 0; // of the player
    GuildUserJoinRequestExtraData extra_data;
    std::string kovex_id;
    std::string name;
    std::int64_t join_date = 0; // when the player asked, in Unix seconds
    REFLECT(GuildUserJoinRequestData, id, extra_data, kovex_id, name, join_date)

    std::string GetJoinRequestName() const;
    const std::string& GetJoinRequestAvatar() const { return extra_data.avatar_code; }
};

/// One page of requests.
struct GuildJoinRequestData {
    std::int32_t total = 0; // on all pages
    std::vector<GuildUserJoinRequestData> users;
    REFLECT(GuildJoinRequestData, total, users)
};

struct UserJoinGuildStatus {
    std::string status; // "pending", "accepted" or "rejected"
    std::int32_t user_id = 0;
    std::int64_t created_at = 0;
    std::int64_t updated_at = 0;
    std::int64_t remain_time = 0; // seconds until a rejected player may ask again
    REFLECT(UserJoinGuildStatus, status, user_id, created_at, updated_at, remain_time)
};

/// The player's own request to one guild.
struct UserGuildJoinRequestStatus {
    std::optional<UserJoinGuildStatus> state; // none for who never asked
    REFLECT(UserGuildJoinRequestStatus, state)
};

// Bosses

/// The member who did the most damage.
struct GuildBossTopUserData {
    std::int32_t user_id = 0;
    std::string user_name;
    std::int32_t total_damage = 0;
    std::string user_avatar;
    REFLECT(GuildBossTopUserData, user_id, user_name, total_damage, user_avatar)
};

struct GuildBossExtraData {
    std::optional<GuildBossTopUserData> top;
    std::int32_t max_hp = 0;
    std::string boss_id; // of its `BossData`
    std::int64_t reset_at = 0;
    std::int32_t level_unlock = 1;
    std::string lock_description;
    REFLECT(GuildBossExtraData, top, max_hp, boss_id, reset_at, level_unlock, lock_description)
};

/// A guild's current fight against a boss.
struct GuildBossDataInfo {
    std::int32_t id = 0;
    std::string guild_id;
    std::int32_t dungeon_id = 0; // where it is fought
    GuildBossExtraData extra_data;
    std::int32_t hp = 0;   // left
    std::int64_t date = 0; // of its begin
    bool latest = false;
    std::int32_t no = 0;
    std::int64_t time_remain = 0; // seconds until the boss is back as new
    REFLECT(GuildBossDataInfo, id, guild_id, dungeon_id, extra_data, hp, date, latest, no, time_remain)
};

struct GuildBossPlayData {
    std::int32_t guild_boss_id = 0; // the fight
    std::int32_t count = 0;
    REFLECT(GuildBossPlayData, guild_boss_id, count)
};

/// The player's runs of today.
struct GuildBossPlayHistory {
    std::vector<GuildBossPlayData> data;
    REFLECT(GuildBossPlayHistory, data)
};

struct BossData {
    std::string id;
    std::string boss_name;
    std::string boss_id;
    std::int32_t unlock_level_guild = 0;
    std::string boss_banner;                 // address of the picture
    std::int32_t limit_per_day = 0;          // runs of one player
    std::int32_t in_game_guild_boss_i_d = 0; // its character
    REFLECT(BossData, id, boss_name, boss_id, unlock_level_guild, boss_banner, limit_per_day, in_game_guild_boss_i_d)
};

struct GuildBossData {
    std::vector<GuildBossDataInfo> guild_boss;
    GuildBossPlayHistory guild_boss_play_count;
    std::vector<BossData> boss_datas; // of all bosses
    REFLECT(GuildBossData, guild_boss, guild_boss_play_count, boss_datas)
};

struct GuildBossRankUserExtraData {
    std::string avatar_code;
    REFLECT(GuildBossRankUserExtraData, avatar_code)
};

struct GuildBossRankUser {
    std::int32_t id = 0;
    std::string name;
    GuildBossRankUserExtraData extra_data;
    REFLECT(GuildBossRankUser, id, name, extra_data)
};

struct GuildBossLeaderboardRecord {
    std::string guild_id;
    std::int32_t total_damage = 0;
    std::int32_t rank = 0;
    GuildBossRankUser user;
    REFLECT(GuildBossLeaderboardRecord, guild_id, total_damage, rank, user)
};

struct GuildBossRewardItem {
    std::string id;
    std::int32_t value = 0; // how many
    std::int32_t rarity = 0;
    REFLECT(GuildBossRewardItem, id, value, rarity)
};

struct GuildBossRewardRankConfig {
    std::int32_t from = 0;
    std::int32_t to = 0;
    REFLECT(GuildBossRewardRankConfig, from, to)
};

/// What some ranks of a leaderboard get.
struct GuildBossRewardData {
    std::string id;
    GuildBossRewardRankConfig rank;
    std::int32_t trophies = 0;
    std::string bossID;
    std::vector<GuildBossRewardItem> rewards;
    REFLECT(GuildBossRewardData, id, rank, trophies, bossID, rewards)
};

struct GuildBossConfig {
    std::string id;
    std::string boss_name;
    std::string boss_id;
    std::int32_t hp = 0;
    std::int32_t atk = 0;
    std::int32_t unlock_level_guild = 0;
    std::int32_t reset_time__day = 0;
    std::string boss_banner;
    std::int32_t dungeon_id = 0;
    std::int32_t limit_per_day = 0;
    std::vector<GuildBossRewardItem> kill_boss_items;
    std::vector<std::int32_t> kill_boss_equipments;
    std::int32_t kill_boss_trophies = 0;
    REFLECT(GuildBossConfig, id, boss_name, boss_id, hp, atk, unlock_level_guild, reset_time__day, boss_banner,
            dungeon_id, limit_per_day, kill_boss_items, kill_boss_equipments, kill_boss_trophies)
};

struct GuildBossLeaderboardData {
    std::vector<GuildBossLeaderboardRecord> leaderboard;
    std::vector<GuildBossRewardData> reward_config;
    GuildBossConfig boss_config;
    REFLECT(GuildBossLeaderboardData, leaderboard, reward_config, boss_config)
};

// Quests

struct GuildQuestDetailData {
    std::string id;
    std::string quest_id; // claims the reward
    std::string description_vi;
    std::string description_eng;
    std::string item_id;
    std::int32_t item_value = 0;
    std::int32_t item_rarity = 0;
    std::string equipment_id;
    std::int32_t equipment_value = 0;
    std::int32_t equipment_rarity = 0;
    std::int32_t quantity = 0;
    std::int32_t trophies = 0;
    std::int32_t event_quantity = 0;
    std::string ingame_event;
    std::string data_event;
    std::string type;
    REFLECT(GuildQuestDetailData, id, quest_id, description_vi, description_eng, item_id, item_value, item_rarity,
            equipment_id, equipment_value, equipment_rarity, quantity, trophies, event_quantity, ingame_event,
            data_event, type)

    /// An item with its amount, or a piece of equipment with its rarity; -1 and -1 for none.
    std::pair<std::int32_t, std::int32_t> GetReward() const;
};

/// A quest of today with the player's progress.
struct GuildQuestData {
    std::string id;
    bool claimed = false;
    std::int32_t processed = 0;
    std::int32_t quantity = 0; // to be reached
    std::string ingame_event;
    std::string data_event;
    GuildQuestDetailData data;
    bool can_claim = false;
    REFLECT(GuildQuestData, id, claimed, processed, quantity, ingame_event, data_event, data, can_claim)
};

// Seasons

struct GuildSeasonDataModel {
    std::int32_t id = 0;
    engine::DateTime time_start;
    engine::DateTime time_end;
    std::string description;
    std::string name;
    float reward_fiat = 0;                   // the prize pool in US dollars
    std::string leaderboard_id;              // on the share platform
    std::vector<GuildBossRewardData> prizes; // in goods of the game, for each member; none where it's about money
    REFLECT(GuildSeasonDataModel, id, time_start, time_end, description, name, reward_fiat, leaderboard_id, prizes)
};

/// A player in a season's leaderboard: `ActivityData::ActivityUserData`.
struct ActivityUserData {
    struct GuildData {
        std::string name;
        std::string id;
        REFLECT(GuildData, name, id)
    };
    struct UserData {
        std::int32_t id = 0;
        std::string name;
        std::string kovex_id;
        DataMyInfo::ExtraData extra_data;
        REFLECT(UserData, id, name, kovex_id, extra_data)
    };

    std::int32_t id = 0;
    std::int32_t rank = 0;
    std::int32_t trophy = 0;
    GuildData guild; // an empty one for who has none
    UserData user;
    REFLECT(ActivityUserData, id, rank, trophy, guild, user)
};

/// One page of a season's leaderboard.
struct ActivityData {
    using ActivityUserData = game::ActivityUserData;

    std::int32_t total = 0; // rows on all pages
    std::vector<ActivityUserData> data;
    std::optional<ActivityUserData> player; // the player's own row
    REFLECT(ActivityData, total, data, player)
};

} // namespace game
