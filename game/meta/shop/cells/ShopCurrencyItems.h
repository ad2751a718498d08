#pragma once
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "game/meta/shop/catalogue/AShopItem.h"

namespace game {

/// Base of the cells that sell an amount of one thing, perhaps only so often a day.
class ShopAmountItem : public AShopItem {
public:
    engine::Ref<engine::Text> textItemValue, textItemPrice, textLimitation;
    engine::Ref<engine::Image> imgItemIcon;
    engine::Ref<engine::SceneObject> vfxBackHolder, vfxFrontHolder;
    engine::Ref<engine::Button> button;
    engine::Ref<engine::SceneObject> disabledObject; // covers what is sold out
    engine::Color normalTextLimitationColor, outOfStockTextLimitationColor;
    std::string textLimitationFormat = "{0}/{1}"; // what is left today, and the limit
    std::string freeText = "FREE";
    REFLECT_DERIVED(ShopAmountItem, AShopItem, textItemValue, textItemPrice, textLimitation, imgItemIcon, vfxBackHolder,
                    vfxFrontHolder, button, disabledObject, normalTextLimitationColor, outOfStockTextLimitationColor,
                    textLimitationFormat, freeText)

    void OnCreated() override;

protected:
    void Show(const ShopBundle& bundle, std::int32_t amount, const CurrencyText& getLocalItemPrice);

private:
    void ShowLimit(const ShopBundleDataModel& bundle);
};

/// Sold for an item of the game, or for an ad.
class ShopGoldItem final : public ShopAmountItem {
public:
    engine::Ref<engine::Image> imgPriceType;
    std::string adIcon;
    engine::Ref<engine::SceneObject> imageAdTag;
    REFLECT_DERIVED(ShopGoldItem, ShopAmountItem, imgPriceType, adIcon, imageAdTag)

    void SetData(ShopBundle bundle, const CurrencyText& getLocalItemPrice, const PurchasedTest&) override;
};

/// Sold for money, with a bonus the first time, or for an ad.
class ShopGemItem final : public ShopAmountItem {
public:
    engine::Ref<engine::SceneObject> imageAd, adTag, firstTimeHolder;
    engine::Ref<engine::Text> textFirstTimeBonus;
    std::string firstTimeBonusFormat = "1st time +{0}";
    REFLECT_DERIVED(ShopGemItem, ShopAmountItem, imageAd, adTag, firstTimeHolder, textFirstTimeBonus,
                    firstTimeBonusFormat)

    void SetData(ShopBundle bundle, const CurrencyText& getLocalItemPrice, const PurchasedTest&) override;
};

class ShopRazerGemItem final : public ShopAmountItem {
public:
    REFLECT_DERIVED(ShopRazerGemItem, ShopAmountItem)

    void SetData(ShopBundle bundle, const CurrencyText& getLocalItemPrice, const PurchasedTest&) override;
};

/// Base of small balances that are read anew whenever they are shown.
class AItemCurrency : public engine::Component {
public:
    engine::Ref<engine::Text> txtValue;
    engine::Ref<engine::Image> icon;
    REFLECT(AItemCurrency, txtValue, icon)

    virtual void LoadData() = 0;
    void OnEnabled() override { LoadData(); }
};

/// The player's tokens; hidden without a maker's account.
class ItemCurrencyZumboToken final : public AItemCurrency {
public:
    REFLECT_DERIVED(ItemCurrencyZumboToken, AItemCurrency)

    void LoadData() override;
    void OnStarted() override;
};

} // namespace game
