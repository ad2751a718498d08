/*
 * Decides from a player's progress whether a dungeon is open, and words the reason for the lock.
 */
#include "game/content/rows/DungeonUnlockCondition.h"

#include "engine/data/TextFormat.h"
#include "game/content/ContentManager.h"
#include "game/content/rows/DungeonConfig.h"

namespace game {

bool DungeonUnlockCondition::ValidateCondition(std::span<const DungeonProgress> history) const {
    auto progress = std::ranges::find(history, previousDungeonID, &DungeonProgress::CampaignID);
    // No progress in the earlier dungeon means locked; with unlockedLevel 5, reaching 5 opens it
    // and 4 doesn't.
    return progress != history.end() && progress->UnlockedLevel >= unlockedLevel;
}

std::string DungeonUnlockCondition::GetLockReason() const {
    const DungeonConfig* previous = ContentManager::Instance()->GetDungeonConfig(previousDungeonID);
    return engine::FormatText(lockFormat, previous ? previous->Name : std::to_string(previousDungeonID));
}

} // namespace game
