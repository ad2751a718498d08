#pragma once
#include "localserver/Guilds.h"

namespace localserver {

/// One row of the share platform's history: of a guild, and of the player who acted.
struct GuildDeed {
    std::int32_t id = 0;
    std::string guild_id;
    std::int32_t user_id = 0;
    std::string type;
    std::int64_t amount = 0;
    Gwei price = 0;
    engine::Json metadata = engine::Json::Object();
    std::int64_t at = 0;
    REFLECT(GuildDeed, id, guild_id, user_id, type, amount, price, metadata, at)

    static constexpr std::string_view table = "guild_deeds";
    std::int32_t Key() const { return id; }
};

/// Fills in the id, the guild, the player and the time.
void Chronicle(World& world, const Guild& guild, std::int32_t user, GuildDeed deed);
/// For what happens on the game server.
void ChronicleGameEvent(World& world, const Guild& guild, std::int32_t user, std::string_view action,
                        engine::Json metadata = engine::Json::Object());

/// Gives the player's guild, if there is one, what was won in an event. `guildRank` is for what the guild as a whole
/// won.
void GiveEventTrophies(World& world, const Account& player, std::int32_t trophies, std::string_view event,
                       std::optional<std::int32_t> guildRank = {});

} // namespace localserver
