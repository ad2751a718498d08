#pragma once
#include "engine/core/Task.h"
#include "game/ui/windows/BaseMenuWindowProperties.h"

#include <memory>
#include <string>

namespace game {

struct GuildBossData;

struct GuildBossWindowProperties : BaseMenuWindowProperties {
    GuildBossWindowProperties();
    /// The bosses and tickets of the player's guild as they are now. Fails for who has none.
    static engine::Task<std::shared_ptr<GuildBossWindowProperties>> Fetch();

    std::shared_ptr<GuildBossData> guildBossDatas;
    std::string guildId; // the game server's, not the share platform's
    int guildLevel = 0;
    int currentTicket = 0; // fights left
    int maxTicket = 0;
};

} // namespace game
