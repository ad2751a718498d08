#pragma once
#include "engine/screens/ScreenController.h"
#include "game/guild/hub/IGuildDatasource.h"

namespace game {

struct GuildMemberWindowProperties : engine::WindowProperties {
    std::string guildId; // the game server's
    std::string guildOwner;
    std::vector<GuildMemberViewData> initGuildMember;
};

} // namespace game
