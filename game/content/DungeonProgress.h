#pragma once

namespace game {

/// How far the player has come in one dungeon.
struct DungeonProgress {
    int CampaignID = 0;            // the dungeon
    int UnlockedLevel = 0;         // the highest floor that was reached
    int MaxLeveLRewardClaimed = 0; // the highest whose reward was taken
    int RetryCount = 0;            // plays used up
};

} // namespace game
