#pragma once
#include "engine/screens/RecyclingList.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"

#include <string>

namespace game {

/// One reward: its icon on a rarity frame, its amount, and whether it was claimed. A list cell that also stands alone.
class RewardItem final : public engine::ListCell {
public:
    engine::Ref<engine::Image> iconImage, imgFrame;
    std::string defaultIcon = "gift"; // these two stand in for pictures that are missing
    std::string defaultFrame = "Atlas/item_bg_0";
    engine::Ref<engine::Text> textAmount;
    engine::Ref<engine::Button> button;
    std::string itemAmountFormat = "+{0}";
    engine::Ref<engine::Image> lockCover, imageTick;
    REFLECT(RewardItem, iconImage, imgFrame, defaultIcon, defaultFrame, textAmount, button, itemAmountFormat, lockCover,
            imageTick)

    engine::Event<> onClick;

    /// `rarityPath` is the frame, as `FrameOf` gives it.
    void SetData(const std::string& iconPath, const std::string& rarityPath, int count, bool isClaim);
    /// Off greys icon, frame and amount.
    void TurnOnRewardSlot(bool isOn);
    void SetClaim(bool isClaim);
    /// 0 shows no amount.
    void SetAmountText(int count);
    void SetIconImage(const std::string& iconPath);
    void SetFrameImage(const std::string& framePath);

    /// The frame of items and equipment of a rarity; empty for an unknown one.
    static std::string FrameOf(int rarity);

    void OnCreated() override;
};

} // namespace game
