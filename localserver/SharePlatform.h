#pragma once
#include "game/sdk/QuorrentTechModels.h"
#include "localserver/Guilds.h"

// Players and guilds as the share platform shows them.

namespace localserver {

constexpr std::string_view platformClientId = "nimbara";
constexpr float txGuildOwnerShare = 0.9f; // the game offers no other

engine::DateTime DateOf(std::int64_t unixSeconds);

std::shared_ptr<game::QuorrentTechUser> PlatformUserOf(const Account& player);
/// None for a player who is gone.
std::shared_ptr<game::QuorrentTechUser> PlatformUserOf(const World& world, std::int32_t user);
game::GuildData ShowGuild(const World& world, const Guild& guild);

/// The guild that the platform counts a player in: none while the seat is on sale.
const Guild* PlatformGuildOf(const World& world, std::int32_t user);

/// The player behind the maker's account that asks; refuses when it has never logged in to the game.
const Account& TraderOf(const Call& call);
/// The same for reads: 0, which is nobody's id, in place of a refusal.
std::int32_t TraderIdOf(const Call& call);

/// The part of a list that the query's "page", from 1, and "limit" ask for.
template <class List>
List PlatformPage(const Call& call, const List& list) {
    std::int32_t limit = std::clamp(call.Query("limit", 20), 1, 1000);
    return PageOf(list, (std::clamp(call.Query("page", 1), 1, 1'000'000) - 1) * limit, limit);
}

} // namespace localserver
