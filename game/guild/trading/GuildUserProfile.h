#pragma once
#include "game/guild/hub/GuildTabPanel.h"

namespace game {

/// The guild window's tab of what the player is and owns among guilds.
class GuildUserProfile final : public GuildTabPanel {
public:
    REFLECT_DERIVED(GuildUserProfile, GuildTabPanel)
};

} // namespace game
