#pragma once
#include "game/guild/hub/GuildTabPanel.h"

namespace game {

/// The guild window's tab of all guilds.
class GuildBrowser final : public GuildTabPanel {
public:
    REFLECT_DERIVED(GuildBrowser, GuildTabPanel)
};

} // namespace game
