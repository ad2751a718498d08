#pragma once
#include "engine/screens/RecyclingList.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "game/content/DungeonProgress.h"
#include "game/content/rows/DungeonRewardConfig.h"

#include <optional>

namespace game {

enum class RewardUnlockStatus : std::int32_t { Unavailable = -1, Unlocked = 0, Claimed = 1 };

/// `record` is none for a dungeon that was never played.
RewardUnlockStatus GetRewardStatus(const DungeonRewardConfig& reward, const std::optional<DungeonProgress>& record);

/// A reward with its rarity frame and amount, under a cover while it is out of reach or claimed.
class ChapterRewardItem : public engine::ListCell {
public:
    engine::Ref<engine::Image> rarityImage;
    engine::Ref<engine::Image> iconImage;
    std::string defaultIcon = "gift"; // sprites that stand in for missing pictures
    std::string defaultFrame = "Atlas/item_bg_0";
    engine::Ref<engine::Text> textAmount;
    engine::Ref<engine::Text> textLevel;
    engine::Ref<engine::SceneObject> lockCover;
    engine::Ref<engine::SceneObject> imageLock;
    engine::Ref<engine::SceneObject> imageTick;
    engine::Ref<engine::SceneObject> claimable; // draws the eye to a floor's reward that is waiting
    engine::Ref<engine::Button> button;
    std::vector<engine::Ref<engine::SceneObject>> others; // what else the floor gives: an image and a text each
    REFLECT_DERIVED(ChapterRewardItem, ListCell, rarityImage, iconImage, defaultIcon, defaultFrame, textAmount,
                    textLevel, lockCover, imageLock, imageTick, claimable, button, others)

    std::optional<DungeonRewardConfig> RewardConfig;
    RewardUnlockStatus Status = RewardUnlockStatus::Unavailable;
    engine::Event<ChapterRewardItem&> onClick;

    /// Shows a floor's first-clear reward, its first entry largest; false if the content doesn't know that one. Throws
    /// for a row with both items and equipment.
    bool ShowFirstReward(const DungeonRewardConfig& reward, const std::optional<DungeonProgress>& record);
    void SetData(const std::string& rarityPath, const std::string& iconPath, int amount,
                 const DungeonRewardConfig& reward, RewardUnlockStatus status);
    /// Level 0 and `Unlocked` give a plain cell.
    void SetData(const std::string& rarityPath, const std::string& iconPath, int amount, int level,
                 RewardUnlockStatus status);
    void SetAmount(int amount);
    /// Leaves icon and frame as they are until `ShowPictures`: a picture is painted when it is first shown.
    void HoldBackPictures() { holdsBackPictures = true; }
    void ShowPictures();

    void OnCreated() override;

private:
    void ShowOthers(const DungeonRewardConfig& reward);

    std::string wantedFrame, wantedIcon; // paths
    bool holdsBackPictures = false;
};

} // namespace game
