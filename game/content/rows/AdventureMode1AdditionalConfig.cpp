/*
 * Fills an empty starter pool with the buffs of the dungeon that the row's adventure leads to; a
 * pool with entries of its own stays as it is.
 */
#include "game/content/rows/AdventureMode1AdditionalConfig.h"

#include "game/content/ContentDataStorage.h"
#include "game/content/rows/AdventureConfig.h"
#include "game/content/rows/DungeonConfig.h"

namespace game {

void AdventureMode1AdditionalConfig::Complete(const ContentDataStorage& storage) {
    if (!FirstBuffPool.empty()) return;
    const AdventureConfig* tower = storage.AdventureConfigs.Find(AdventureID);
    // Either lookup may find nothing, and then the pool stays empty.
    const DungeonConfig* dungeon = tower ? storage.DungeonConfigs.Find(tower->DungeonID) : nullptr;
    if (dungeon) FirstBuffPool = dungeon->BuffIDs;
}

} // namespace game
