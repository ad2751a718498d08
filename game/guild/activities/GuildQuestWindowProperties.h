#pragma once
#include "engine/core/Task.h"
#include "game/backend/models/GuildModels.h"
#include "game/ui/windows/BaseMenuWindowProperties.h"

namespace game {

struct GuildQuestWindowProperties : BaseMenuWindowProperties {
    GuildQuestWindowProperties();

    /// Today's quests of the player's guild. Fails for who has none.
    static engine::Task<std::shared_ptr<GuildQuestWindowProperties>> Fetch();

    std::string guildId; // the game server's
    std::vector<GuildQuestData> questDatas;
};

} // namespace game
