/*
 * Turns a dungeon floor's reward row and the player's record into one cell. `ShowFirstReward`
 * works out the status, fills the smaller extra places, then passes the first entry down through
 * both `SetData` forms. The last of these remembers the picture paths and sets the covers, so
 * pictures can be held back while texts and state are already right.
 */
#include "game/widgets/rewards/ChapterRewardItem.h"

#include "engine/assets/Assets.h"
#include "engine/core/Log.h"
#include "engine/draw/Picture.h"
#include "game/content/ContentManager.h"
#include "game/content/rows/EquipmentData.h"
#include "game/content/rows/GameItem.h"
#include "game/widgets/cells/RewardItem.h"

#include <algorithm>
#include <stdexcept>

using namespace engine;

namespace game {

static std::string TextUnlessZero(int number) {
    return number == 0 ? "" : std::to_string(number);
}

// The fallback sprite is set in any case and remains when the picture is null. Only a path that
// fails to load is logged; an empty one is a normal way to ask for the fallback.
static void ShowPictureOr(Image& image, const std::string& path, const std::string& fallback) {
    image.sprite = fallback;
    image.picture = path.empty() ? nullptr : Assets::TryLoad<Picture>(path);
    if (!image.picture && !path.empty()) Log::Error("The picture '{}' of a reward is missing", path);
}

RewardUnlockStatus GetRewardStatus(const DungeonRewardConfig& reward, const std::optional<DungeonProgress>& record) {
    if (!record) return RewardUnlockStatus::Unavailable;
    // The claim is tested first, since a claimed level is usually unlocked too. With 3 claimed and
    // 5 unlocked, level 3 is claimed, 4 and 5 are unlocked, and 6 is unavailable.
    if (record->MaxLeveLRewardClaimed >= reward.ModeLevel) return RewardUnlockStatus::Claimed;
    return record->UnlockedLevel >= reward.ModeLevel ? RewardUnlockStatus::Unlocked : RewardUnlockStatus::Unavailable;
}

void ChapterRewardItem::OnCreated() {
    button->onClick.Add(this, [this] { onClick.Post(*this); });
}

bool ChapterRewardItem::ShowFirstReward(const DungeonRewardConfig& reward,
                                        const std::optional<DungeonProgress>& record) {
    const bool hasItems = !reward.FirstRewards.empty();
    const bool hasEquipment = !reward.FirstRewardEquipments.empty();
    // Thrown before anything in the cell changes.
    if (hasItems && hasEquipment) throw std::invalid_argument("Unaccepted reward config");

    const RewardUnlockStatus status = GetRewardStatus(reward, record);
    // Done before the first entry is looked up, so the extra places are renewed even when this
    // returns false.
    ShowOthers(reward);
    if (hasItems) {
        const GameItem* item = ContentManager::Instance()->GetGameItem(reward.FirstRewards[0]);
        // On false the main picture, amount, `RewardConfig` and `Status` keep their former values.
        if (!item || reward.FirstRewardValues.empty()) return false;
        SetData(RewardItem::FrameOf(static_cast<int>(item->Rarity)), item->IconPath, reward.FirstRewardValues[0],
                reward, status);
    } else if (hasEquipment) {
        // The values of equipment are rarities; each entry is one piece.
        const EquipmentData* piece = ContentManager::Instance()->GetEquipmentData(reward.FirstRewardEquipments[0]);
        if (!piece || reward.FirstRewardEquipmentValues.empty()) return false;
        SetData(RewardItem::FrameOf(reward.FirstRewardEquipmentValues[0]), piece->IconPath, 1, reward, status);
    } else {
        // A row without rewards still shows its status, with fallback pictures and no amount.
        SetData("", "", 0, reward, status);
    }
    return true;
}

void ChapterRewardItem::ShowOthers(const DungeonRewardConfig& reward) {
    // Items and values pair up by position, so entries beyond the shorter list are ignored.
    const std::size_t given = std::min(reward.FirstRewards.size(), reward.FirstRewardValues.size());
    for (std::size_t place = 0; place < others.size(); ++place) {
        // Entry 0 is the large one. With 3 full entries and 4 places, places 0 and 1 show entries
        // 1 and 2, and the rest are hidden.
        const std::size_t entry = place + 1;
        const GameItem* item =
            entry < given ? ContentManager::Instance()->GetGameItem(reward.FirstRewards[entry]) : nullptr;
        others[place]->SetActive(item != nullptr);
        if (!item) continue;
        others[place]->GetInChildren<Image>(true)->sprite = item->IconPath;
        others[place]->GetInChildren<Text>(true)->text = std::to_string(reward.FirstRewardValues[entry]);
    }
}

void ChapterRewardItem::SetData(const std::string& rarityPath, const std::string& iconPath, int amount,
                                const DungeonRewardConfig& reward, RewardUnlockStatus status) {
    RewardConfig = reward;
    Status = status;
    SetData(rarityPath, iconPath, amount, reward.ModeLevel, status);
}

void ChapterRewardItem::SetData(const std::string& rarityPath, const std::string& iconPath, int amount, int level,
                                RewardUnlockStatus status) {
    using enum RewardUnlockStatus;
    // Stored even while pictures are held back, because `ShowPictures` reads them later.
    wantedFrame = rarityPath;
    wantedIcon = iconPath;
    if (!holdsBackPictures) ShowPictures();
    SetAmount(amount);
    textLevel->text = TextUnlessZero(level);
    textLevel->GetObject().SetActive(false);
    lockCover->SetActive(status != Unlocked);
    imageLock->SetActive(status == Unavailable);
    imageTick->SetActive(status == Claimed);
    // Level 0 marks a plain cell, which shouldn't draw the eye.
    claimable->SetActive(status == Unlocked && level > 0);
    // An unavailable reward still takes taps; just a claimed one doesn't.
    button->interactable = status != Claimed;
}

void ChapterRewardItem::ShowPictures() {
    // Ends the hold for good: later `SetData` calls paint at once until pictures are held back
    // again.
    holdsBackPictures = false;
    ShowPictureOr(*iconImage, wantedIcon, defaultIcon);
    ShowPictureOr(*rarityImage, wantedFrame, defaultFrame);
}

void ChapterRewardItem::SetAmount(int amount) {
    textAmount->text = TextUnlessZero(amount);
}

} // namespace game
