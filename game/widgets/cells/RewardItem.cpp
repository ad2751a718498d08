/*
 * Draws one reward from paths and a count that the caller has already looked up. `SetData` goes
 * through the single setters, which can also be called alone to change one part. Greying is
 * separate state that `SetData` leaves alone, so a reused cell keeps it until `TurnOnRewardSlot`
 * is called again.
 */
#include "game/widgets/cells/RewardItem.h"

#include "engine/data/TextFormat.h"
#include "game/content/DBM.h"
#include "game/content/progression/RarityService.h"
#include "game/content/rows/RarityData.h"
#include "game/ui/lookups/SpriteOr.h"

namespace game {

void RewardItem::OnCreated() {
    // The button is optional. Its click is passed on as the cell's own event, so listeners needn't
    // know the button.
    if (button) button->onClick.Add(this, [this] { onClick.Post(); });
}

void RewardItem::SetData(const std::string& iconPath, const std::string& rarityPath, int count, bool isClaim) {
    SetIconImage(iconPath);
    SetFrameImage(rarityPath);
    SetAmountText(count);
    SetClaim(isClaim);
}

void RewardItem::TurnOnRewardSlot(bool isOn) {
    // A default material undoes the greying.
    const GraphicMaterial look = isOn ? GraphicMaterial() : DBM::Config().visualConfig.materialConfig.matDisableObject;
    iconImage->SetValues(look);
    imgFrame->SetValues(look);
    textAmount->SetValues(look);
}

void RewardItem::SetClaim(bool isClaim) {
    lockCover->GetObject().SetActive(isClaim);
    imageTick->GetObject().SetActive(isClaim);
}

void RewardItem::SetAmountText(int count) {
    // With the default format, 25 reads "+25".
    textAmount->text = count == 0 ? "" : engine::FormatText(itemAmountFormat, count);
}

void RewardItem::SetIconImage(const std::string& iconPath) {
    iconImage->sprite = SpriteOr(iconPath, defaultIcon);
}

void RewardItem::SetFrameImage(const std::string& framePath) {
    imgFrame->sprite = SpriteOr(framePath, defaultFrame);
}

// An unknown rarity gives an empty path, for which `SetFrameImage` falls back to `defaultFrame`.
std::string RewardItem::FrameOf(int rarity) {
    const RarityData* row = RarityService::GetRarityData(rarity, false);
    return row ? row->EquipIconPath : "";
}

} // namespace game
