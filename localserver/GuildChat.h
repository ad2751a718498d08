#pragma once
#include "localserver/Guilds.h"

namespace localserver {

struct ChatMessage {
    std::int32_t id = 0; // newer ones have greater ids
    std::int32_t user_id = 0;
    std::string guild_id; // the game's
    std::string text;
    std::int64_t at = 0;
    REFLECT(ChatMessage, id, user_id, guild_id, text, at)

    static constexpr std::string_view table = "chat_messages";
    std::int32_t Key() const { return id; }
};

/// Adds a message to the guild's chat. Members who are connected get it as soon as the transaction is saved.
void Say(World& world, const Guild& guild, const Account& sender, std::string text);

} // namespace localserver
