/*
 * Sells energy bundles in a popup of its own and draws the cell that shows one. OpenEnergyPurchase
 * fetches the catalogue before it shows the popup; when enabled, the popup picks its section's
 * bundles out of the shared shop model and fills a cell for each. A tap goes to BuyEnergy, which
 * chooses the way to pay. When the shop model reports a change, a cell refreshes only its limit.
 */
#include "game/meta/shop/catalogue/PurchaseEnergyPopup.h"

#include "engine/data/TextFormat.h"
#include "engine/screens/Popup.h"
#include "game/backend/core/APIManager.h"
#include "game/backend/core/Failures.h"
#include "game/backend/models/ShopModels.h"
#include "game/meta/menu/hub/MenuRoutes.h"
#include "game/meta/shop/catalogue/ShopPurchases.h"
#include "game/meta/shop/cells/ShopPictures.h"
#include "game/player/ScriptableUserInventory.h"
#include "game/player/UserInventoryManager.h"
#include "game/session/APIData.h"
#include "game/session/CanAfford.h"
#include "game/session/ShopViewModel.h"
#include "game/ui/SpecialExtensionUI.h"
#include "game/ui/lookups/ExtensionUI.h"

using namespace engine;

namespace game {

void EnergyPurchaseItem::OnCreated() {
    button->onClick.Add(this, &EnergyPurchaseItem::OnItemClicked);
    APIManager::Data().ShopViewModel->PropertyChanged.Add(this, [this] { ShowLimit(); });
}

void EnergyPurchaseItem::ShowLimit() {
    const auto& offers = APIManager::Data().ShopViewModel->DicShopItemById;
    // The bundle is looked up anew by its id, so the limit comes from the current catalogue. One
    // that is no longer offered leaves the cell as it was.
    const auto offered = offers.find(ShopItemId);
    if (offered != offers.end()) ShowBundleLimit(*offered->second, *textLimitation, *disabledObject);
}

void EnergyPurchaseItem::SetData(ShopBundle bundle, const CurrencyText&, const PurchasedTest&) {
    Keep(bundle);
    textEnergyAmount->text = FormatText(energyAmountFormat, FirstAmount(bundle->ItemAmount));
    ShowPrice(*bundle);
    ShowBundleLimit(*bundle, *textLimitation, *disabledObject);
    ShowBundlePicture(*imgItemIcon, bundle->IconPath);
    Start(AddBundleEffect(*vfxBackHolder, bundle->VfxBackPath));
    Start(AddBundleEffect(*vfxFrontHolder, bundle->VfxFrontPath));
}

void EnergyPurchaseItem::ShowPrice(const ShopBundleDataModel& bundle) {
    const auto price = static_cast<int>(bundle.Price);
    textItemAmount->text = price != 0 ? std::to_string(price) : freeContent;
    if (adTag) adTag->SetActive(price == 0);
    ShowBundlePicture(*imageItemType, price == 0 ? freeImageTexture : "");
    if (bundle.Price != 0 && bundle.UseGameItem) ShowCurrencyIcon(*imageItemType, bundle.ItemTypePrice);
    // There is nothing to compare for a free bundle, so the text keeps its colour.
    if (price == 0) return;
    const SavedInventoryItem* owned = UserInventoryManager::Instance().UserInventory.TryGetItem(bundle.ItemTypePrice);
    // An item the player doesn't have gives null and counts as not enough. Owning 50 at a price of
    // 50 is enough. The comparison goes by value, even if one side is unsigned.
    textItemAmount->color =
        owned && std::cmp_greater_equal(owned->count, price) ? enoughItemAmountColor : notEnoughItemAmountColor;
}

static void BuyEnergy(AShopItem&, const ShopBundle& bundle) {
    const auto shop = APIManager::Data().ShopViewModel;
    // An ad bundle leaves first, whatever its UseGameItem says. Only a price in a game item is
    // confirmed here before buying.
    if (KindOf(*bundle) == BundleKind::Ad) return shop->PostWatchAds(bundle);
    if (!bundle->UseGameItem) return shop->PostBuyIAP(bundle);
    // The action holds the shop and the bundle but not the cell, which may be gone by the time the
    // player confirms.
    AskToBuy(*bundle, [shop, bundle] { Start(Shown(shop->PostBuyNonIAP(bundle))); });
}

void PurchaseEnergyPopup::OnCreated() {
    btnClose->onClick.Add(this, [this] { GetComponent<Popup>()->Hide(); });
}

void PurchaseEnergyPopup::OnEnabled() {
    const auto& catalogue = APIManager::Data().ShopViewModel->shopModel;
    // This is a copy, because the next step erases the other sections' bundles and the shared
    // catalogue must keep them. Without a catalogue the popup is empty.
    std::vector<ShopBundle> bundles = catalogue ? catalogue->BundleDatas : std::vector<ShopBundle>();
    std::erase_if(bundles, [](const ShopBundle& bundle) { return bundle->SectionId != ENERGY_PACK_SECTION_ID; });
    ExtensionUI::FillData<EnergyPurchaseItem>(*posContainer, bundles, [](const auto& bundle, auto& cell, int) {
        cell.SetData(bundle);
        cell.onSelect = BuyEnergy;
    });
}

Task<> OpenEnergyPurchase(MenuRequest) {
    // An exception from the fetch ends the opener here, before the popup is shown.
    co_await FetchCatalogue();
    SpecialExtensionUI::ShowPopup(UIId::UIPopupName::PurchaseEnergyPopup);
}

} // namespace game
