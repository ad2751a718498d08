#pragma once
#include "engine/models/ChestView.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "game/meta/shop/catalogue/AShopItem.h"

#include <vector>

namespace game {

/// "rare" for the bundle "rare_chest_10".
std::string ChestRarityName(const ShopBundleDataModel& bundle);

/// Buys so many chests at once.
class ShopChestButton final : public engine::Button {
public:
    engine::Ref<engine::Text> txtAmount, txtCost;
    engine::Ref<engine::Image> icnCurrency;
    REFLECT_DERIVED(ShopChestButton, Button, txtAmount, txtCost, icnCurrency)

    void SetData(const ShopBundleDataModel& bundle);
};

/// One kind of chest, sold singly and in numbers. What is bought here is opened at once.
class ShopChestItem final : public AShopItem {
public:
    engine::Ref<engine::Image> icnChest; // for a rarity without an animation
    engine::Ref<engine::ChestView> skel;
    engine::Ref<engine::Text> txtName, txtFree;
    engine::Ref<engine::Button> btnFree;
    engine::Ref<ShopChestButton> btnBuyOne, btnBuyMore;
    REFLECT_DERIVED(ShopChestItem, AShopItem, icnChest, skel, txtName, txtFree, btnFree, btnBuyOne, btnBuyMore)

    std::vector<ShopBundle> shopItemDatas; // the single chest, then the larger number; set before `SetData`

    void SetData(ShopBundle bundle, const CurrencyText&, const PurchasedTest&) override;
    void OnCreated() override;

private:
    void ShowButtons();
    void ShowRarity(const ShopBundleDataModel& bundle);
    void Choose(std::size_t index);
};

} // namespace game
