/*
 * Holds the card of one chapter and a separate strip of first-clear rewards, both built on
 * `ChapterRewardItem`. A card is filled with `ApplyData` before anything else, as the other calls
 * use the chapter, record and rewards stored there. It reports clicks through its events and
 * leaves selection, play and claiming to its owner. The strip takes rewards and a record in the
 * same form but makes its cells as it needs them.
 */
#pragma once
#include "engine/core/Task.h"
#include "engine/tween/Tween.h"
#include "engine/ui/UiRect.h"
#include "game/content/rows/DungeonConfig.h"
#include "game/widgets/rewards/ChapterRewardItem.h"

#include <span>

namespace game {

/// One chapter in the strip of the chapter window: its picture, progress, first-clear rewards and play button.
class ChapterSelectionItem final : public engine::Component {
public:
    using Rewards = std::span<const DungeonRewardConfig>;
    using Record = std::optional<DungeonProgress>;

    // The rect that grows when the card is chosen. The window also reads its width from the prefab
    // to work out the step between cards.
    engine::Ref<engine::UiRect> holderTransform;
    engine::Ref<engine::SceneObject> highlightObject;
    engine::Ref<engine::Image> imageChapter;
    engine::Ref<engine::Text> textChapterName;
    engine::Ref<engine::Text> textDescription;
    engine::Ref<engine::Text> textChapterProgress;
    engine::Ref<engine::Text> textLockStatus;
    engine::Ref<engine::UiRect> rewardItemHolder;
    // A fixed set of slots, filled by place. Rewards beyond the last slot are not shown.
    std::vector<engine::Ref<ChapterRewardItem>> rewardItems;
    engine::Ref<engine::Button> button;
    engine::Ref<engine::Button> buttonPlay;
    engine::Ref<engine::Text> textPlayCost;
    engine::Ref<engine::Text> textRewardStatus;
    engine::Color unselectedTint = engine::Rgb(0x8087B0); // of the picture
    glm::vec2 normalSize{570.81f, 675.52f};
    // Only the height differs from `normalSize`, by 93.71, so choosing a card does not push its
    // neighbours aside.
    glm::vec2 selectedSize{570.81f, 769.23f};
    float expandDuration = 0.3f; // seconds
    std::string chapterProgressFormat = "Floor {0}/{1}";
    engine::Color textPlayCostAvailable{1, 1, 1, 1};
    engine::Color textPlayCostNotAvailable{1, 0, 0, 1};
    std::string textRewardNormal = "Rewards";
    // Shown once every reward of the chapter is claimed, not when one becomes claimable.
    std::string textRewardUnlocked = "Rewarded";
    // {0} is the `ModeLevel` of the reward that was clicked.
    std::string textRewardLocked = "Complete <color=#DC8010>Floor {0}</color> to claim the Reward";
    engine::Ref<engine::SceneObject> lockCover; // over the picture, with `textLockStatus` on it
    engine::Ref<engine::SceneObject> prizeDot;  // some of the rewards wait for the player
    REFLECT(ChapterSelectionItem, holderTransform, highlightObject, imageChapter, textChapterName, textChapterProgress,
            textLockStatus, rewardItemHolder, rewardItems, button, buttonPlay, textPlayCost, textRewardStatus,
            unselectedTint, normalSize, selectedSize, expandDuration, chapterProgressFormat, textPlayCostAvailable,
            textPlayCostNotAvailable, textRewardNormal, textRewardUnlocked, textRewardLocked, lockCover,
            textDescription, prizeDot)

    std::shared_ptr<const game::DungeonConfig> DungeonConfig;
    // Posted for locked cards as well.
    engine::Event<ChapterSelectionItem&> onSelected;
    engine::Event<ChapterSelectionItem&> onPlay;
    // Posted for each click on a slot that has a reward, whether or not it can be claimed, so the
    // listener has to check the status.
    engine::Event<ChapterSelectionItem&, ChapterRewardItem&> onClaimReward;

    // Also resets the card to its unselected look, so a caller that refills a chosen card has to
    // select it again.
    void ApplyData(std::shared_ptr<const game::DungeonConfig> chapter, const Record& record, Rewards rewards,
                   bool unlocked, const std::string& lockText, bool hasEnoughEnergy);
    /// Refills only the slots.
    void ShowRewards(Rewards rewards, const Record& record);
    // The dot's own active flag is the stored answer, so it is as fresh as the last `ShowRewards`.
    bool HasWaitingRewards() const { return prizeDot->IsActiveSelf(); }
    static bool CheckIfAllRewardClaimed(Rewards rewards, const Record& record);

    // Animates the size over `expandDuration`; the marks of a chosen card follow when that is
    // done.
    void ShowSelected(bool selected);
    /// The same look at once.
    void InitShowSelect(bool selected);

    void OnCreated() override;

private:
    engine::Task<> LoadPictures(std::shared_ptr<const game::DungeonConfig> chapter);
    void ShowMarks(bool selected);
    void ShowRewardStatus();
    void OnRewardItemClicked(ChapterRewardItem& slot);
    void TweenFadeLockReward(int floor);

    // An own copy, since `Rewards` is only a view.
    std::vector<DungeonRewardConfig> rewardConfig;
    // Empty when the player has no progress in this chapter.
    Record historyRecord;
    bool isUnlocked = false;
    std::weak_ptr<const engine::Sprite> poster; // goes when memory is short and no screen shows it
    // Its completion turns the marks on, so it has to be killed before the card is put into the
    // unselected look.
    engine::Tween resizing;
    // Kept so that a refill or another click can stop a hint that is still running.
    engine::Sequence rewardHint;
};

/// A strip of first-clear rewards that stands by itself.
class ChapterRewardHolder final : public engine::Component {
public:
    engine::Ref<ChapterRewardItem> rewardItemPrefab;
    engine::Ref<engine::SceneObject> holder;
    REFLECT(ChapterRewardHolder, rewardItemPrefab, holder)

    std::vector<std::pair<int, int>> rewardGameItems; // id and amount
    std::vector<std::pair<int, int>> rewardEquips;    // id and rarity

    // Throws std::invalid_argument for a row that gives both items and equipment.
    void ApplyReward(ChapterSelectionItem::Rewards rewards, const ChapterSelectionItem::Record& record);
    void ShowRewardCollectionPanel() const;

private:
    // Grows to the longest list shown so far; cells that are not needed stay here inactive.
    std::vector<engine::Ref<ChapterRewardItem>> cells;
};

} // namespace game
