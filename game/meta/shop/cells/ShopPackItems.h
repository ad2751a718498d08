#pragma once
#include "engine/tween/Tween.h"
#include "engine/ui/Button.h"
#include "engine/ui/Glow.h"
#include "engine/ui/Image.h"
#include "game/meta/shop/catalogue/AShopItem.h"
#include "game/meta/shop/rewards/RewardCell.h"

#include <vector>

// The cells of bundles that hold several things.

namespace game {

/// A large card for a pack that may be on sale.
class ShopSpecialItem final : public AShopItem {
public:
    engine::Ref<engine::Button> button;
    engine::Ref<engine::Text> textPrice, textSaleOffPrice, textClock;
    engine::Ref<engine::SceneObject> clockObj; // counts down to the offer's end, if it has one
    std::string textClockFormat = "{0}h {1}m"; // on the last day
    std::string textDaysFormat = "{0}d {1}h";  // before that
    float updateTick = 1;                      // seconds
    engine::Ref<engine::Image> imgIcon;
    engine::Ref<RewardCell> rewardCellPrefab;
    engine::Ref<engine::SceneObject> containerReward;
    REFLECT_DERIVED(ShopSpecialItem, AShopItem, button, textPrice, textSaleOffPrice, textClock, clockObj,
                    textClockFormat, textDaysFormat, updateTick, imgIcon, rewardCellPrefab, containerReward)

    void SetData(ShopBundle bundle, const CurrencyText& getLocalItemPrice, const PurchasedTest&) override;
    void OnCreated() override;
    void OnFrame() override;

private:
    void ShowTimeLeft();

    float currentUpdateTick = 0;
};

/// The pack of one chapter.
class ShopCampaignItem final : public AShopItem {
public:
    engine::Ref<RewardCell> rewardCellPrefab;
    engine::Ref<engine::Button> btnBuy;
    engine::Ref<engine::Text> txtCost;
    engine::Ref<engine::Image> imgIcon;
    engine::Ref<engine::SceneObject> containerVfx, containerReward;
    REFLECT_DERIVED(ShopCampaignItem, AShopItem, rewardCellPrefab, btnBuy, txtCost, imgIcon, containerVfx,
                    containerReward)

    void SetData(ShopBundle bundle, const CurrencyText& getLocalItemPrice, const PurchasedTest&) override;
    void OnCreated() override;
};

class ShopRazerRewardItem final : public engine::Component {
public:
    engine::Ref<engine::Image> rarityImage, iconImage;
    engine::Ref<engine::Text> amountText;
    REFLECT(ShopRazerRewardItem, rarityImage, iconImage, amountText)

    /// Shows no picture for an id without a row.
    void SetData(const std::string& itemId, int amount);
};

/// A pack of the Razer shop.
class ShopRazerItem final : public AShopItem {
public:
    engine::Ref<engine::Image> ImageIcon;
    engine::Ref<engine::Text> TextTitle, TextPrice, TextLimit;
    engine::Ref<engine::SceneObject> LimitTimeHolder, VfxHolderFront;
    engine::Ref<engine::Button> ButtonBuy;
    std::vector<engine::Ref<ShopRazerRewardItem>> RewardItems; // further items are not shown
    REFLECT_DERIVED(ShopRazerItem, AShopItem, ImageIcon, TextTitle, TextPrice, TextLimit, LimitTimeHolder,
                    VfxHolderFront, ButtonBuy, RewardItems)

    void SetData(ShopBundle bundle, const CurrencyText& getLocalItemPrice, const PurchasedTest&) override;
    void OnCreated() override;
};

/// Leads from the ordinary shop to the Razer shop. Its bundle only gives it a place.
class ShopRazerBanner final : public AShopItem {
public:
    engine::Ref<engine::Button> ButtonOpen;
    engine::Ref<engine::Shine> ShinyEffect;
    REFLECT_DERIVED(ShopRazerBanner, AShopItem, ButtonOpen, ShinyEffect)

    void SetData(ShopBundle, const CurrencyText&, const PurchasedTest&) override {}
    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override { sequence.Kill(); }

private:
    engine::Tween sequence;
};

} // namespace game
