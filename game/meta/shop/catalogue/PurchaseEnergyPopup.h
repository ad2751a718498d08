#pragma once
#include "engine/core/Task.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "game/meta/shop/catalogue/AShopItem.h"

namespace game {

struct MenuRequest;

/// A bundle of energy, in the shop or in `PurchaseEnergyPopup`.
class EnergyPurchaseItem final : public AShopItem {
public:
    engine::Ref<engine::Text> textEnergyAmount, textItemAmount, textLimitation;
    engine::Ref<engine::Image> imageItemType, imgItemIcon;
    std::string energyAmountFormat = "x{0}";
    std::string freeContent = "FREE";
    std::string freeImageTexture; // in place of the currency
    engine::Ref<engine::SceneObject> adTag, vfxBackHolder, vfxFrontHolder;
    engine::Ref<engine::SceneObject> disabledObject; // covers what is sold out
    engine::Color enoughItemAmountColor, notEnoughItemAmountColor;
    engine::Ref<engine::Button> button;
    REFLECT_DERIVED(EnergyPurchaseItem, AShopItem, textEnergyAmount, textItemAmount, textLimitation, imageItemType,
                    imgItemIcon, energyAmountFormat, freeContent, freeImageTexture, adTag, vfxBackHolder,
                    vfxFrontHolder, disabledObject, enoughItemAmountColor, notEnoughItemAmountColor, button)

    void SetData(ShopBundle bundle, const CurrencyText& = {}, const PurchasedTest& = {}) override;
    void OnCreated() override;

private:
    void ShowPrice(const ShopBundleDataModel& bundle);
    /// As the catalogue has it by now: the popup stays open after a purchase.
    void ShowLimit();
};

/// Sells energy without the shop, from the catalogue as it was last fetched.
class PurchaseEnergyPopup final : public engine::Component {
public:
    static constexpr int ENERGY_PACK_SECTION_ID = 4;

    engine::Ref<engine::SceneObject> posContainer;
    engine::Ref<engine::Button> btnClose;
    REFLECT(PurchaseEnergyPopup, posContainer, btnClose)

    void OnCreated() override;
    void OnEnabled() override;
};

engine::Task<> OpenEnergyPurchase(MenuRequest request);

} // namespace game
