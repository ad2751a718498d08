#pragma once
#include "game/guild/hub/GuildTabPanel.h"

namespace game {

/// The guild window's tab of what happened in the player's guild.
class GuildHistoryPanel final : public GuildTabPanel {
public:
    REFLECT_DERIVED(GuildHistoryPanel, GuildTabPanel)
};

} // namespace game
