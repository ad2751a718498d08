#pragma once
#include "engine/data/OrderedMap.h"
#include "game/backend/models/AccountModels.h"
#include "game/backend/models/ArenaModels.h"
#include "game/backend/models/DungeonModels.h"
#include "game/backend/models/GuildModels.h"
#include "game/backend/models/HeroModels.h"
#include "game/backend/models/MailModels.h"
#include "game/backend/models/RunModels.h"

#include <cstdint>
#include <map>
#include <memory>
#include <string>
#include <vector>

// Everything that the server remembers. All times are Unix seconds.

namespace localserver {

/// How often something was done in one period, such as a day.
struct Count {
    std::int64_t period = 0;
    std::int32_t value = 0;
    REFLECT(Count, period, value)
};

struct Equipment : game::EquipmentDataModel {
    std::int32_t hero_id = 0; // who wears it, 0 for nobody; what is no weapon is worn by all heroes
    REFLECT_DERIVED(Equipment, game::EquipmentDataModel, hero_id)
};

enum class RunKind { Dungeon, Event, Challenge, GuildBoss, WorldBoss };
REFLECT_ENUM(RunKind, Dungeon, Event, Challenge, GuildBoss, WorldBoss)

/// A run that the player has started. It can be reported once.
struct Run {
    std::int32_t id = 0;
    RunKind kind{};
    std::int32_t dungeon_id = 0;
    std::int32_t start_floor = 1;
    std::string subject; // the event, challenge or boss
    std::int32_t hero_id = 0;
    bool ended = false;
    std::int32_t revives = 0;
    game::DropData drops;
    REFLECT(Run, id, kind, dungeon_id, start_floor, subject, hero_id, ended, revives, drops)
};

/// One player of the game.
struct Account {
    game::DataMyInfo profile;
    std::int32_t session = 0; // of the newest login; tokens of earlier ones are void
    std::int64_t since = 0;
    std::vector<game::HeroDataModel> heroes; // without what they wear
    std::vector<Equipment> equipment;
    engine::OrderedMap<std::string, std::int32_t> items; // those that have no place in the profile
    std::vector<game::DungeonPlayHistoryModel> dungeons;
    std::int32_t challenge_floor = 0; // the highest that was won
    std::vector<Run> runs;            // the newest ones
    std::vector<game::MailDetailModel> mails;
    std::map<std::string, std::int32_t> marks; // of what the player has done at least once
    std::map<std::string, Count> counts;       // see World::CountOf
    bool is_rival = false;                     // made up, so that nobody plays alone
    REFLECT(Account, profile, session, since, heroes, equipment, items, dungeons, challenge_floor, runs, mails, marks,
            counts, is_rival)

    std::int32_t Id() const { return profile.id; }
};

/// An account of the maker, which can play several games.
struct MakerAccount {
    std::string userId;
    std::string address; // of its wallet
    std::string email;
    std::string salt;
    std::string password; // hashed
    std::int32_t session = 0;
    std::string referral_code;
    std::string referred_by; // the `userId` of who brought the player
    REFLECT(MakerAccount, userId, address, email, salt, password, session, referral_code, referred_by)
};

/// What a player reached in an event, a challenge or against a boss.
struct Score {
    std::string board;
    std::int32_t user_id = 0;
    std::int64_t value = 0; // seconds, damage or kills
    std::int32_t hero_id = 0;
    bool finished = false;
    bool claimed = false;
    REFLECT(Score, board, user_id, value, hero_id, finished, claimed)
};

struct GuildMember {
    std::int32_t user_id = 0;
    std::string role;
    std::int32_t trophy = 0;
    std::int64_t since = 0;
    REFLECT(GuildMember, user_id, role, trophy, since)
};

/// A fight of a guild against a boss, which begins anew each week.
struct GuildFight {
    std::string boss_id;
    std::int64_t week = 0;
    std::int32_t hp = 0;
    REFLECT(GuildFight, boss_id, week, hp)
};

struct Guild {
    game::GameServerGuildInfo info; // levels, ranks and the like are filled in when it is asked for
    std::vector<GuildMember> members;
    std::vector<game::GuildUserJoinRequestData> requests;
    std::vector<game::UserJoinGuildStatus> decisions; // the newest for each player who asked
    std::vector<GuildFight> fights;
    REFLECT(Guild, info, members, requests, decisions, fights)
};

/// A match of the arena. Its server is another program.
struct Match {
    std::string id;
    std::vector<std::int32_t> players;
    std::map<std::string, std::int32_t> ranks; // of those who are out, by player
    bool is_over = false;
    REFLECT(Match, id, players, ranks, is_over)
};

/// A player who wants to fight in the arena.
struct Ticket {
    std::int32_t id = 0;
    std::int32_t user_id = 0;
    std::int32_t hero_id = 0;
    std::int32_t weapon_id = 0;
    std::int64_t since = 0;
    std::string match_id; // empty while players are sought
    REFLECT(Ticket, id, user_id, hero_id, weapon_id, since, match_id)
};

struct State {
    std::int32_t lastId = 1000; // of whatever was made
    std::string tokenKey;       // signs all tokens
    std::vector<std::shared_ptr<Account>> accounts;
    std::vector<std::shared_ptr<MakerAccount>> makerAccounts;
    std::vector<Score> scores;
    std::vector<std::shared_ptr<Guild>> guilds;
    std::vector<Ticket> tickets;
    std::vector<std::shared_ptr<Match>> matches;
    std::map<std::string, std::int32_t> orders; // of the store that were granted, with their player
    REFLECT(State, lastId, tokenKey, accounts, makerAccounts, scores, guilds, tickets, matches, orders)
};

} // namespace localserver
