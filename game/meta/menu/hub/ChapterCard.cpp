/*
 * Fills a card with the latest open chapter and lights a dot when a reward of any listed chapter
 * can be claimed. Reload reads the session's campaign model and subscribes to nothing, so it must
 * be called again for a change to show.
 */
#include "game/meta/menu/hub/ChapterCard.h"

#include "game/backend/core/APIManager.h"
#include "game/session/APIData.h"
#include "game/session/DungeonGameViewModel.h"
#include "game/widgets/rewards/ChapterRewardItem.h"

#include <algorithm>

using namespace engine;

namespace game {

static bool HasWaitingRewards(const DungeonGameViewModel& campaign, const DungeonConfig& dungeon) {
    const auto progress = campaign.GetDungeonProgress(dungeon.ID);
    return progress && std::ranges::any_of(campaign.GetAllDungeonReward(dungeon.ID), [&](const auto& reward) {
               return GetRewardStatus(*reward, *progress) == RewardUnlockStatus::Unlocked;
           });
}

void ChapterCard::Reload() {
    const DungeonGameViewModel& campaign = *APIManager::Data().GameViewModel;
    prizeDot->SetActive(std::ranges::any_of(campaign.allDungeons(), [&](const DungeonDataModel& dungeon) {
        return dungeon.IsListingOnUI && HasWaitingRewards(campaign, dungeon);
    }));
    int number = 0;
    int chapters = 0;
    const DungeonConfig* latest = nullptr;
    for (const DungeonDataModel& dungeon : campaign.allDungeons()) {
        if (!dungeon.IsListingOnUI) continue;
        ++chapters;
        const bool isOpen = dungeon.UnlockConditionID <= 0 || campaign.CheckUnlockedDungeon(&dungeon);
        // The first listed chapter is taken even when it is locked, so there is one to show; later
        // ones replace it only when open. Locked ones still count: with open, locked, open, the
        // third is shown as Chapter 3.
        if (latest && !isOpen) continue;
        latest = &dungeon;
        number = chapters;
    }
    // With no listed chapter the texts and the slider stay as they were; the dot is already set.
    if (!latest) return;

    const auto progress = campaign.GetDungeonProgress(latest->ID);
    // At least one floor keeps the slider's range from being empty. Progress past the last floor
    // counts as full: level 12 of 10 shows 10/10, and no progress shows 0/10.
    const int floors = std::max(latest->FloorNum, 1);
    const int reached = std::clamp(progress ? progress->UnlockedLevel : 0, 0, floors);
    txtChapter->text = fmt::format("Chapter {}", number);
    txtChapterName->text = latest->Name;
    txtProgress->text = fmt::format("{}/{}", reached, floors);
    sldProgress->max = static_cast<float>(floors);
    sldProgress->SetValueSilently(static_cast<float>(reached));
    txtPrice->text = fmt::format("<sprite=flash>{}   {}", latest->PlayCostItemAmount, latest->Name);
}

} // namespace game
