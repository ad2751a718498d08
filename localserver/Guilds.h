#pragma once
#include "localserver/Call.h"

namespace localserver {

constexpr std::string_view plainMember = "MEMBER"; // a role

struct GuildMember {
    std::int32_t user_id = 0;
    std::string role;
    std::int32_t trophy = 0;
    std::int64_t since = 0;
    REFLECT(GuildMember, user_id, role, trophy, since)
};

struct Guild {
    game::GameServerGuildInfo info; // levels, ranks and the like are filled in when it is asked for
    std::vector<GuildMember> members;
    std::vector<game::GuildUserJoinRequestData> requests;
    std::vector<game::UserJoinGuildStatus> decisions; // the newest for each player who asked
    REFLECT(Guild, info, members, requests, decisions)

    static constexpr std::string_view table = "guilds";
    const std::string& Key() const { return info.id; }

    const std::string& PlatformId() const { return info.guild_kovex_id; }
    std::vector<std::int32_t> MemberIds() const;
};

// None when there is no such guild.
const Guild* FindGuild(const World& world, std::string_view id); // the game's or the share platform's
const Guild* GuildOf(const World& world, std::int32_t user);

/// The guild that the path names; refuses what isn't there.
const Guild& GuildAt(Call& call);

/// Counts something that the player did for the quests of the player's guild.
void CountForGuild(World& world, Account& player, game::DailyQuestType what, std::int32_t times);

/// The guild with everything that follows from its members and its level.
game::GameServerGuildInfo Describe(World& world, const Guild& guild);

void GiveTrophies(World& world, Account& player, std::int32_t trophies);

} // namespace localserver
