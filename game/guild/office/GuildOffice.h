#pragma once
#include "game/guild/hub/GuildTabPanel.h"

namespace game {

/// The guild window's tab of the player's own guild.
class GuildOffice final : public GuildTabPanel {
public:
    REFLECT_DERIVED(GuildOffice, GuildTabPanel)
};

} // namespace game
