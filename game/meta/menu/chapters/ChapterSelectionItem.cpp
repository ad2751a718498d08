/*
 * Fills one chapter card and plays its changes of look. `ApplyData` stores the chapter, record and
 * rewards, sets the texts and starts `LoadPictures`, which brings in the pictures over the next
 * frames. The card does not act on clicks by itself: it posts events, and the owner answers with
 * `ShowSelected`, `InitShowSelect` or `ShowRewards`. The stored record and rewards decide what the
 * reward status line says.
 */
#include "game/meta/menu/chapters/ChapterSelectionItem.h"

#include "engine/assets/Instantiate.h"
#include "engine/core/Loop.h"
#include "engine/data/TextFormat.h"
#include "engine/tween/UiTweens.h"
#include "engine/ui/KeyFocus.h"
#include "game/backend/core/Failures.h"
#include "game/core/UINameType.h"
#include "game/meta/shop/rewards/RewardCollectedPopup.h"
#include "game/ui/SpecialExtensionUI.h"
#include "game/ui/lookups/SpriteOr.h"

#include <algorithm>
#include <stdexcept>

using namespace engine;

namespace game {

void ChapterSelectionItem::OnCreated() {
    button->onClick.Add(this, [this] {
        if (isUnlocked) keyFocus->Clear(); // the next Enter is for "Play", which only the chosen card has
        onSelected.Post(*this);
    });
    buttonPlay->onClick.Add(this, [this] { onPlay.Post(*this); });
    for (const auto& slot : rewardItems) slot->onClick.Add(this, &ChapterSelectionItem::OnRewardItemClicked);
}

void ChapterSelectionItem::ApplyData(std::shared_ptr<const game::DungeonConfig> chapter, const Record& record,
                                     Rewards rewards, bool unlocked, const std::string& lockText,
                                     bool hasEnoughEnergy) {
    // `poster` is weak, so it can expire while the path stays set. Clearing the path in that case,
    // or when the chapter changes, hides the image until `LoadPictures` has loaded the sprite
    // again.
    if (poster.expired() || imageChapter->sprite != chapter->IconPath) imageChapter->sprite.clear();
    imageChapter->SetEnabled(!imageChapter->sprite.empty()); // without its poster it would be a white box
    // True only on the first fill, as `DungeonConfig` is set just below. Later fills leave the
    // slots' pictures in sight.
    if (!DungeonConfig) {
        for (const auto& slot : rewardItems) slot->HoldBackPictures();
    }
    DungeonConfig = chapter;
    historyRecord = record;
    // `rewards` only views the caller's data, which may be a temporary, and later clicks and hints
    // still need the rows.
    rewardConfig.assign(rewards.begin(), rewards.end());
    isUnlocked = unlocked;
    Start(Logged(LoadPictures(chapter)));

    textChapterName->text = chapter->Name;
    textDescription->text = chapter->Description;
    // A chapter without a record counts as floor 0: with 20 floors it reads "Floor 0/20".
    textChapterProgress->text =
        FormatText(chapterProgressFormat, record ? record->UnlockedLevel : 0, chapter->FloorNum);
    ShowRewards(rewards, record);
    InitShowSelect(false);
    textPlayCost->text = std::to_string(chapter->PlayCostItemAmount);
    textPlayCost->color = hasEnoughEnergy ? textPlayCostAvailable : textPlayCostNotAvailable;
    lockCover->SetActive(!unlocked);
    textLockStatus->text = lockText;
    // A hint from the former fill may be halfway through a fade, which would leave the line faint
    // and with the wrong text.
    rewardHint.Kill();
    textRewardStatus->alpha = 1;
    ShowRewardStatus();
}

Task<> ChapterSelectionItem::LoadPictures(std::shared_ptr<const game::DungeonConfig> chapter) {
    // Pictures are painted when they are first loaded, so the cards take turns after the frame that opens the window:
    // two frames for a card's rewards and one for its poster.
    constexpr int framesOfCard = 3;
    // Card 0 waits 1 frame, card 1 waits 4 and card 2 waits 7, so no two cards paint in the same
    // frame.
    for (int wait = framesOfCard * GetObject().SiblingIndex() + 1; wait > 0; --wait) co_await NextFrame();
    for (std::size_t place = 0; place < rewardItems.size(); ++place) {
        // Spreads the slots over two frames: of four slots, 0 and 1 show first, then 2 and 3.
        if (place == rewardItems.size() / 2) co_await NextFrame();
        rewardItems[place]->ShowPictures();
    }
    co_await NextFrame();
    // The card may have been given another chapter during the wait, and the task started by that
    // fill brings its poster.
    if (chapter != DungeonConfig) co_return;
    poster = PaintedSprite(chapter->IconPath);
    imageChapter->sprite = chapter->IconPath;
    imageChapter->SetEnabled(true);
}

void ChapterSelectionItem::ShowRewards(Rewards rewards, const Record& record) {
    prizeDot->SetActive(std::ranges::any_of(rewards, [&](const DungeonRewardConfig& reward) {
        return GetRewardStatus(reward, record) == RewardUnlockStatus::Unlocked;
    }));
    for (std::size_t place = 0; place < rewardItems.size(); ++place) {
        ChapterRewardItem& slot = *rewardItems[place];
        // The size check comes first, so a slot past the last reward is hidden without reading
        // `rewards`. A slot also hides when `ShowFirstReward` returns false.
        slot.GetObject().SetActive(place < rewards.size() && slot.ShowFirstReward(rewards[place], record));
    }
}

// Also true for an empty list, so a chapter without rewards reads as fully rewarded.
bool ChapterSelectionItem::CheckIfAllRewardClaimed(Rewards rewards, const Record& record) {
    return std::ranges::all_of(rewards, [&](const DungeonRewardConfig& reward) {
        return GetRewardStatus(reward, record) == RewardUnlockStatus::Claimed;
    });
}

// The marks go away at once but come on only when the resizing is done. A locked card keeps its
// normal size and still gets the highlight, though `ShowMarks` withholds its play button.
void ChapterSelectionItem::ShowSelected(bool selected) {
    resizing.Kill();
    resizing = TweenSize(*holderTransform, selected && isUnlocked ? selectedSize : normalSize, expandDuration);
    if (!selected) return ShowMarks(false);
    resizing.OnComplete([this] { ShowMarks(true); });
}

void ChapterSelectionItem::InitShowSelect(bool selected) {
    // A card that is still growing would mark itself as selected when it is done.
    if (!selected) resizing.Kill();
    holderTransform->SetSize(selected ? selectedSize : normalSize);
    ShowMarks(selected);
}

void ChapterSelectionItem::ShowMarks(bool selected) {
    buttonPlay->GetObject().SetActive(selected && isUnlocked);
    highlightObject->SetActive(selected);
    imageChapter->color = selected ? Color{} : unselectedTint;
}

void ChapterSelectionItem::ShowRewardStatus() {
    const bool isAllRewardClaimed = CheckIfAllRewardClaimed(rewardConfig, historyRecord);
    textRewardStatus->text = isAllRewardClaimed ? textRewardUnlocked : textRewardNormal;
}

void ChapterSelectionItem::OnRewardItemClicked(ChapterRewardItem& slot) {
    // A slot that was never given a reward has nothing to claim or explain.
    if (!slot.RewardConfig) return;
    const RewardUnlockStatus status = GetRewardStatus(*slot.RewardConfig, historyRecord);
    if (status == RewardUnlockStatus::Unavailable) TweenFadeLockReward(slot.RewardConfig->ModeLevel);
    // Posted whatever the status is; the listener decides whether there is something to claim.
    onClaimReward.Post(*this, slot);
    if (status == RewardUnlockStatus::Claimed) ShowRewardStatus();
}

// Swaps the status line for a hint and back. The text changes only while it is invisible: 0.3 s
// out, 0.3 s in, 1.5 s to read, 0.3 s out and 0.3 s in, 2.7 s in all.
void ChapterSelectionItem::TweenFadeLockReward(int floor) {
    constexpr float fade = 0.3f; // seconds
    constexpr float reading = 1.5f;
    // A second click during the hint starts it over, so two sequences never pull at the same
    // alpha.
    rewardHint.Kill();
    rewardHint = StartSequence(*this);
    rewardHint.Append(TweenAlpha(*textRewardStatus, 0, fade))
        .AppendCall([this, floor] { textRewardStatus->text = FormatText(textRewardLocked, floor); })
        .Append(TweenAlpha(*textRewardStatus, 1, fade))
        .AppendInterval(reading)
        .Append(TweenAlpha(*textRewardStatus, 0, fade))
        .AppendCall([this] { ShowRewardStatus(); })
        .Append(TweenAlpha(*textRewardStatus, 1, fade));
}

// Hides the cells of the last call, then reuses them by place and makes new ones only when the
// rewards outnumber them.
void ChapterRewardHolder::ApplyReward(ChapterSelectionItem::Rewards rewards,
                                      const ChapterSelectionItem::Record& record) {
    for (const auto& cell : cells) cell->GetObject().SetActive(false);
    for (std::size_t place = 0; place < rewards.size(); ++place) {
        // A cell shows either items or equipment, so a row that has both is refused. The cells
        // before it are filled by then.
        if (!rewards[place].FirstRewards.empty() && !rewards[place].FirstRewardEquipmentValues.empty()) {
            throw std::invalid_argument("Unaccepted reward config");
        }
        if (place == cells.size()) cells.emplace_back(&Instantiate(*rewardItemPrefab, holder.Get()));
        cells[place]->GetObject().SetActive(cells[place]->ShowFirstReward(rewards[place], record));
    }
}

// Shows what `rewardGameItems` and `rewardEquips` hold at the time of the call; `ApplyReward` does
// not fill them.
void ChapterRewardHolder::ShowRewardCollectionPanel() const {
    SpecialExtensionUI::ShowAfWindow(UINameType::RewardCollectedPopup,
                                     std::make_shared<RewardCollectedPopupProperties>(rewardGameItems, rewardEquips));
}

} // namespace game
