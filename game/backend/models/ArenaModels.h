#pragma once
#include "engine/data/Json.h"

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <vector>

namespace game {

// Tickets: how a player gets into a match

/// The terms of the current period. Times are Unix seconds.
struct ArenaConfig {
    std::int32_t id = 0;
    std::string event_id;
    std::string event_type;
    std::string play_cost_item;
    std::int32_t play_cost_item_amount = 0;
    std::int32_t limit = 0; // of matches
    std::int64_t date_time_start = 0;
    std::int64_t date_time_end = 0; // open before, no longer at that second
    std::string limit_per;
    REFLECT(ArenaConfig, id, event_id, event_type, play_cost_item, play_cost_item_amount, limit, date_time_start,
            date_time_end, limit_per)
};

struct ArenaConfigData {
    std::optional<ArenaConfig> config; // none while no season is planned
    std::int32_t play_counts = 0;      // matches of the player
    REFLECT(ArenaConfigData, config, play_counts)

    /// Whether the player may fight at that time, in Unix seconds.
    bool IsOpen(std::int64_t now) const;
    int PlaysLeft() const; // of today
};

struct ArenaCreateTicketData {
    std::int32_t id = 0;
    std::int32_t user_id = 0;
    std::int32_t hero_id = 0;
    REFLECT(ArenaCreateTicketData, id, user_id, hero_id)
};

enum class MatchStatus : std::int32_t { PENDING, CREATING_ROOM, CREATED_ROOM, READY };
REFLECT_ENUM(MatchStatus, PENDING, CREATING_ROOM, CREATED_ROOM, READY)

/// How far the hosting service is with a match server.
enum class StatusLabel : std::int32_t {
    Initializing,
    Seeking,
    Seeked,
    Scanning,
    Deploying,
    Ready,
    Terminated,
    Error,
};
REFLECT_ENUM(StatusLabel, Initializing, Seeking, Seeked, Scanning, Deploying, Ready, Terminated, Error)

struct UDPPORT {
    std::string link; // host and port: "abc.example:31000"
    std::string name;
    std::string proxy;
    std::int32_t external = 0; // the port that players connect to
    std::int32_t internal = 0;
    std::string protocol;
    bool tls_upgrade = false;
    std::string fingerprint; // SHA-256 of the match server's public key; without it the host needs a certificate
    REFLECT(UDPPORT, link, name, proxy, external, internal, protocol, tls_upgrade, (fingerprint, Optional))
};

struct Ports {
    UDPPORT UDP_PORT;
    REFLECT(Ports, UDP_PORT)
};

struct Location {
    std::string city;
    std::string country;
    double latitude = 0;
    std::string timezone;
    std::string continent;
    double longitude = 0;
    std::string administrative_division;
    REFLECT(Location, city, country, latitude, timezone, continent, longitude, administrative_division)
};

/// What the hosting service says of a match server.
struct EdgeGapData {
    std::string fqdn;
    bool error = false;
    Ports ports;
    engine::Json command;
    bool running = false;
    std::string app_name;
    Location location;
    std::string arguments;
    std::string public_ip;
    std::string request_id;
    std::string start_time;
    std::string app_version;
    std::string last_status;
    std::int32_t elapsed_time = 0;
    engine::Json removal_time;
    std::string current_status;
    StatusLabel last_status_label{};
    bool whitelisting_active = false;
    StatusLabel current_status_label{};
    REFLECT(EdgeGapData, fqdn, error, ports, command, running, app_name, location, arguments, public_ip, request_id,
            start_time, app_version, last_status, elapsed_time, removal_time, current_status, last_status_label,
            whitelisting_active, current_status_label)
};

struct ArenaMatchTicketExtraData {
    std::string mode;
    bool fill_bot = false; // bots take the empty seats
    std::string request_id;
    EdgeGapData edgeap_data;
    std::string room_create_at; // ISO date and time
    REFLECT(ArenaMatchTicketExtraData, mode, fill_bot, request_id, edgeap_data, room_create_at)
};

struct ArenaMatchTicketData {
    std::string id; // names the match in every request
    MatchStatus status{};
    std::int32_t max_players = 0;
    std::int32_t player_count = 0; // found so far
    ArenaMatchTicketExtraData extra_data;
    REFLECT(ArenaMatchTicketData, id, status, max_players, player_count, extra_data)
};

/// A player who waits for a match, or has one.
struct ArenaTicketData {
    std::int32_t id = 0; // deletes the ticket
    std::int32_t user_id = 0;
    std::int32_t hero_id = 0;
    std::optional<ArenaMatchTicketData> match; // none while players are sought
    REFLECT(ArenaTicketData, id, user_id, hero_id, match)

    /// Its match server can be connected to.
    bool IsMatchHappening() const;
    /// Its match server will never be ready.
    bool HasRoomFailed() const;
};

/// Where a match is played.
struct ArenaRoomConnectData {
    std::string gameId; // of the match
    std::string host;
    std::int32_t port = 0;
    std::string fingerprint;
};

// Matches: what the match server asks for and reports

struct MatchPlayerHeroStat {
    float hp = 0;
    float attack = 0;
    float defend = 0;
    float evade_rate = 0;
    float crit_rate = 0;
    float crit_damage = 0;
    float move_speed = 0;
    float attack_speed = 0;
    float hp_regen = 0;
    REFLECT(MatchPlayerHeroStat, hp, attack, defend, evade_rate, crit_rate, crit_damage, move_speed, attack_speed,
            hp_regen)
};

struct MatchPlayerHeroStatsData {
    MatchPlayerHeroStat base;
    MatchPlayerHeroStat bonus;
    REFLECT(MatchPlayerHeroStatsData, base, bonus)
};

struct MatchPlayerHeroData {
    std::int32_t id = 0;
    std::string ingame_id;              // of the hero's content row
    std::optional<std::int32_t> nft_id; // only of blockchain heroes
    std::int32_t nft_rarity = 0;
    std::vector<std::int32_t> passive_skill_ids;
    MatchPlayerHeroStatsData stats;
    REFLECT(MatchPlayerHeroData, id, ingame_id, nft_id, nft_rarity, passive_skill_ids, stats)
};

struct MatchPlayerWeaponData {
    std::int32_t id = 0;
    std::string ingame_id; // of the weapon's content row
    REFLECT(MatchPlayerWeaponData, id, ingame_id)
};

/// One seat of a match.
struct ArenaMatchPlayerData {
    std::int32_t id = 0;
    std::int32_t user_id = 0;
    std::string name;
    std::string match_id;
    std::int32_t hero_id = 0;
    bool is_ended = false; // for this player
    MatchPlayerHeroData hero;
    MatchPlayerWeaponData weapon;
    std::int32_t hero_skin = 0;
    std::int32_t position = 0;
    std::int32_t team = 0;
    bool bot = false;
    bool bot_id = false;
    engine::Json betting_amount;
    float skill_haste = 0; // percent of a skill's rest that is saved; older peers don't know it
    REFLECT(ArenaMatchPlayerData, id, user_id, name, match_id, hero_id, is_ended, hero, weapon, hero_skin, position,
            team, bot, bot_id, betting_amount, skill_haste)

    std::string GetName() const;
};

struct ArenaMatchData {
    std::string id;
    std::string mode;
    bool is_over = false;
    std::vector<ArenaMatchPlayerData> players;
    std::string public_id;
    Ports ports;
    std::string current_status;
    std::string current_status_label;
    REFLECT(ArenaMatchData, id, mode, is_over, players, public_id, ports, current_status, current_status_label)
};

/// Whose token it is, and whether that player belongs to the match.
struct ArenaValidateData {
    std::int32_t user_id = 0;
    bool valid = false;
    REFLECT(ArenaValidateData, user_id, valid)
};

/// How one player did, as the match server reports it.
struct ArenaSoleGameUserResult {
    std::int32_t user_id = 0;
    std::int32_t position = 0; // 1 for the winner
    std::int64_t connectedTime = 0;
    std::int32_t kills = 0;
    std::int32_t powerUpCollected = 0;
    REFLECT(ArenaSoleGameUserResult, user_id, position, connectedTime, kills, powerUpCollected)
};

struct ArenaRewardItem {
    std::string id; // of a content item
    std::int32_t amount = 0;
    REFLECT(ArenaRewardItem, id, amount)
};

struct ArenaReward {
    std::vector<ArenaRewardItem> reward;
    REFLECT(ArenaReward, reward)
};

struct ArenaRewardData {
    ArenaReward reward;
    REFLECT(ArenaRewardData, reward)
};

// Further records of the same service, which no request of the game asks for yet

struct ArenaRewardConfig {
    std::int32_t rank = 0;
    std::vector<std::string> random_item; // drawn from
    std::int32_t number_random = 0;
    std::int32_t min = 0;
    std::int32_t max = 0;
    std::string certain_item;
    std::int32_t amount = 0;
    REFLECT(ArenaRewardConfig, rank, random_item, number_random, min, max, certain_item, amount)
};

using HeroStatsData = MatchPlayerHeroStat;
using HeroStatsInfo = MatchPlayerHeroStatsData;

struct ArenaHeroStatData {
    std::int32_t id = 0;
    std::string ingame_id;
    std::optional<std::int32_t> nft_id;
    std::int32_t nft_rarity = 0;
    std::vector<std::int32_t> passive_skill_ids;
    std::int32_t nft_weapon_id = 0;
    HeroStatsInfo stats;
    REFLECT(ArenaHeroStatData, id, ingame_id, nft_id, nft_rarity, passive_skill_ids, nft_weapon_id, stats)
};

struct ArenaMatchHeroData {
    std::int32_t id = 0;
    std::string ingame_id;
    std::optional<std::int32_t> nft_id;
    std::int32_t rarity = 0;
    REFLECT(ArenaMatchHeroData, id, ingame_id, nft_id, rarity)
};

struct ArenaMatchWeaponData {
    std::int32_t id = 0;
    std::int32_t level = 0;
    bool is_new = false;
    std::int32_t rarity = 0;
    std::int32_t owner_id = 0;
    engine::Json deletedAt;
    std::string ingame_id;
    std::string equipment_type;
    REFLECT(ArenaMatchWeaponData, id, level, is_new, rarity, owner_id, deletedAt, ingame_id, equipment_type)
};

struct DeployPortData {
    std::int32_t external = 0;
    std::string link;
    REFLECT(DeployPortData, external, link)
};

struct ArenaMatchMakingInfoPorts {
    DeployPortData UDP_PORT;
    REFLECT(ArenaMatchMakingInfoPorts, UDP_PORT)
};

struct ArenaMatchDeployInfo {
    std::int32_t match_id = 0;
    StatusLabel current_status_label{};
    ArenaMatchMakingInfoPorts ports;
    REFLECT(ArenaMatchDeployInfo, match_id, current_status_label, ports)
};

struct MatchPlayerData {
    std::int32_t user_id = 0;
    MatchPlayerHeroData hero;
    MatchPlayerWeaponData weapon;
    std::int32_t hero_skin = 0;
    std::int32_t position = 0;
    std::int32_t team = 0;
    bool bot = false;
    std::optional<float> betting_amount;
    REFLECT(MatchPlayerData, user_id, hero, weapon, hero_skin, position, team, bot, betting_amount)

    std::string GetName() const;
};

struct ArenaMatchInfo {
    std::int32_t id = 0;
    std::string mode;
    bool is_over = false;
    std::vector<MatchPlayerData> players;
    std::vector<float> betting_rewards;
    REFLECT(ArenaMatchInfo, id, mode, is_over, players, betting_rewards)
};

} // namespace game
