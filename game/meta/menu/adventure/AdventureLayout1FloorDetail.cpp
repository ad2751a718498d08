/*
 * Shows one tower floor from the info that ApplyChallengeInfo stores and the helpers read.
 * Buttons, rewards and countdown appear at once from what the session knows; a request through
 * `refresher` then brings newer data, and the reset time is shown again. When the countdown runs
 * out, isResetDue makes that request fetch the player's progress as well and post onPlaysReset.
 * Both reward lists ask this object for their cells.
 */
#include "game/meta/menu/adventure/AdventureLayout1FloorDetail.h"

#include "engine/core/Log.h"
#include "engine/data/TextFormat.h"
#include "game/backend/core/APIManager.h"
#include "game/content/ContentManager.h"
#include "game/content/rows/AdventureConfig.h"
#include "game/content/rows/AdventureMode1AdditionalConfig.h"
#include "game/content/rows/EquipmentData.h"
#include "game/content/rows/GameItem.h"
#include "game/core/extensions/ExtensionColorText.h"
#include "game/session/APIData.h"
#include "game/session/DungeonGameViewModel.h"
#include "game/ui/lookups/SpriteOr.h"

#include <algorithm>

using namespace engine;

namespace game {
namespace {

// ResetType is read as a set of bits, so the retry bit counts whatever else is set beside it.
bool PlaysComeBack(const AdventureConfig& adventure) {
    return (static_cast<int>(adventure.ResetType) & static_cast<int>(AdventureResetType::RetryCount)) != 0;
}

} // namespace

void AdventureLayout1FloorDetail::ApplyChallengeInfo(AdventureChallengeInfo info) {
    // Stored first, since all the steps below read it. Its adventureConfig must be set, because
    // ApplyResetTime dereferences it.
    curChallengeInfo = std::move(info);
    Log::Info("Change floor");
    ShowButtons();
    ShowRewards();
    ApplyResetTime();
    refresher.Request();
}

// The buttons

void AdventureLayout1FloorDetail::ShowButtons() {
    const AdventureChallengeInfo& info = curChallengeInfo;
    textSweep->text = SweepText(info.defaultFastSweepTime);
    // Cleared goes before locked. A cleared floor reads "1 Time Sweep" while plays are left and "0
    // Time Sweep" when none are.
    textChallenge->text = info.isLevelUnlocked ? SweepText(1)
                          : info.isLocked      ? challengeButtonLockedText
                                               : challengeButtonFirstTimeText;

    const AdventureMode1AdditionalConfig* floor = info.floorConfig;
    // Both lists need a first entry, as [0] of each is read below. Without a price the buttons are
    // disabled, the icons hidden and the costs blank.
    const bool hasPrice = floor && !floor->PlayResources.empty() && !floor->PlayResourceValues.empty();
    buttonSweep->interactable = buttonChallenge->interactable = hasPrice;
    const GameItem* resource = hasPrice ? ContentManager::Instance()->GetGameItem(floor->PlayResources[0]) : nullptr;
    for (Image* icon : {imageSweepResource.Get(), imageChallengeResource.Get()}) {
        icon->GetObject().SetActive(resource != nullptr);
        if (resource) icon->sprite = SpriteOr(resource->IconPath, "help");
    }

    auto showCost = [&](Text& text, std::int64_t plays, bool isAffordable) {
        text.text = hasPrice ? std::to_string(plays * floor->PlayResourceValues[0]) : "";
        text.color = isAffordable ? enoughResourceColor : notEnoughResourceColor;
    };
    showCost(*textButtonChallengeCount, 1, info.enoughResourceToChallenge);
    // With 7 plays left, a sweep limit of 5 and a price of 10 it shows 50; with -1 plays left it
    // shows 0.
    showCost(*textButtonSweepCount, std::clamp(info.remainSweepCount, 0, info.defaultFastSweepTime),
             info.enoughResourceToSweep);
}

std::string AdventureLayout1FloorDetail::SweepText(int cap) const {
    // The cap must not be negative, or the bounds of std::clamp would be reversed. With a cap of
    // 5, 3 plays left give "3 Times Sweep" and -2 give "0 Time Sweep".
    const int sweeps = std::clamp(curChallengeInfo.remainSweepCount, 0, cap);
    return FormatText(buttonSweepFormat, sweeps, sweeps > 1 ? "Times" : "Time");
}

// The rewards

auto AdventureLayout1FloorDetail::ListRewards(const Ids& items, const Ids& amounts, const Ids& equipment,
                                              const Ids& rarities) -> std::vector<Reward> {
    const ContentManager& content = *ContentManager::Instance();
    std::vector<Reward> rewards;
    for (std::size_t i = 0; i < std::min(items.size(), amounts.size()); ++i) {
        const GameItem* item = content.GetGameItem(items[i]);
        if (item) rewards.push_back({item->IconPath, static_cast<int>(item->Rarity), amounts[i]});
    }
    for (std::size_t i = 0; i < std::min(equipment.size(), rarities.size()); ++i) {
        const EquipmentData* piece = content.GetEquipmentData(equipment[i]);
        // The values that come with equipment are rarities, not amounts, so each entry is one
        // piece. An item takes its rarity from its own row instead.
        if (piece) rewards.push_back({piece->IconPath, rarities[i], 1});
    }
    return rewards;
}

void AdventureLayout1FloorDetail::ShowRewards() {
    // An empty row stands in for a missing reward, which empties both lists. It must outlive
    // `row`, which may refer to it.
    const DungeonRewardConfig nothing;
    const DungeonRewardConfig& row = curChallengeInfo.currentReward ? *curChallengeInfo.currentReward : nothing;
    firstRewards =
        ListRewards(row.FirstRewards, row.FirstRewardValues, row.FirstRewardEquipments, row.FirstRewardEquipmentValues);
    retryRewards =
        ListRewards(row.RetryRewards, row.RetryRewardValues, row.RetryRewardEquipments, row.RetryRewardEquipmentValues);
    // Reloaded only after both vectors are filled, because the lists take their counts and cells
    // from them.
    for (RecyclingList* list : {firstRewardsScroller.Get(), sweepRewardsScroller.Get()}) {
        list->SetSource(*this);
        list->ReloadData();
    }
}

float AdventureLayout1FloorDetail::GetCellViewSize(RecyclingList& list, int) {
    return IsFirstRewards(list) ? firstRewardCellSize : retryRewardCellSize;
}

ListCell& AdventureLayout1FloorDetail::GetCellView(RecyclingList& list, int index, int) {
    const Reward& reward = RewardsIn(list)[index];
    RewardItem& cell = list.TakeCell(*rewardItemPrefab);
    cell.SetData(reward.iconPath, RewardItem::FrameOf(reward.rarity), reward.amount,
                 IsFirstRewards(list) && curChallengeInfo.isLevelUnlocked);
    return cell;
}

// The plays and their reset

void AdventureLayout1FloorDetail::ApplyResetTime() {
    const DungeonGameViewModel& games = *APIManager::Data().GameViewModel;
    // Looked up by id again, because this also runs after RefreshAllDungeon and the copy in the
    // info may be older.
    const auto adventure = games.GetAdventureConfig(curChallengeInfo.adventureConfig->ID);
    // Stopped before the early returns, or the countdown of the previous floor would go on writing
    // into the text.
    reset.Stop();
    if (!adventure || !PlaysComeBack(*adventure)) return textPopupNotify->text.clear();
    const std::int64_t deadline = games.NextPlaysResetOf(adventure->ID);
    // 0 means that no deadline is known, so the plays are shown without a clock.
    if (deadline == 0) return SetTimeReset(std::nullopt);
    reset.Start(
        deadline, [this](std::int64_t left) { SetTimeReset(left); },
        [this] {
            // Must be set before the request, since FetchResetTime goes by it to decide whether to
            // fetch the progress.
            isResetDue = true;
            refresher.Request();
        });
}

void AdventureLayout1FloorDetail::SetTimeReset(std::optional<std::int64_t> seconds) {
    const int plays = curChallengeInfo.remainSweepCount;
    const Color& color = plays != 0 ? enoughSweepCountColor : notEnoughSweepCountColor;
    const std::string count =
        ExtensionColorText::SetColorText(std::to_string(plays), ExtensionColorText::ToHexStringWithAlpha(color));
    textPopupNotify->text =
        FormatText(textSweepCountFormat, count,
                   seconds ? fmt::format(" <color=#37A44B>({})</color>", Countdown::Clock(*seconds)) : "");
}

Task<> AdventureLayout1FloorDetail::FetchResetTime() {
    const auto games = APIManager::Data().GameViewModel;
    co_await games->RefreshAllDungeon();
    // Checked after the first await, so a countdown that ran out during it is served by this pass
    // too.
    if (isResetDue) {
        co_await games->FetchDungeonUserData();
        // Cleared only after the fetch: if that throws, the flag stays up and the next request
        // tries again.
        isResetDue = false;
        onPlaysReset.Post();
    }
    refresher.Withdraw(); // this answer serves the floors that were selected meanwhile too
    // Only the time is shown again. ApplyChallengeInfo would make a new request after each answer.
    ApplyResetTime();
}

} // namespace game
