/*
 * Connects the shop with the rest of the game. AddCatalogueClasses hands the session, the header
 * bar and the menu routes the functions that open the shop's windows, and registers the shop's
 * components as classes. SellMore leads the player to where a resource is sold: it clears the
 * popups away, then shows the energy popup, moves a shop that is already open, or opens a new one
 * at the right tab.
 */
#include "engine/assets/Classes.h"
#include "engine/core/Scenes.h"
#include "engine/screens/Popup.h"
#include "game/content/ResourceType.h"
#include "game/meta/menu/hub/MenuRoutes.h"
#include "game/meta/shop/catalogue/IAPConfirmPopup.h"
#include "game/meta/shop/catalogue/PurchaseEnergyPopup.h"
#include "game/meta/shop/catalogue/ShopSections.h"
#include "game/meta/shop/catalogue/ShopWindow.h"
#include "game/meta/shop/cells/BoxOpenPanel.h"
#include "game/meta/shop/cells/ShopChestItem.h"
#include "game/meta/shop/cells/ShopCurrencyItems.h"
#include "game/meta/shop/cells/ShopPackItems.h"
#include "game/session/SessionServices.h"
#include "game/ui/SpecialExtensionUI.h"

namespace game {

// Serves both the header bar and SellMore, so a shop opened by either carries the same flag.
static std::shared_ptr<engine::WindowProperties> ShopFromHeaderBar(ShopTabIndex tab) {
    auto properties = std::make_shared<ShopWindowProperties>(tab);
    properties->openFromHeaderBar = true;
    return properties;
}

static void SellMore(int item) {
    // This has to come before anything is opened, or it could hide the energy popup shown below as
    // well.
    for (engine::Popup* popup : engine::FindAll<engine::Popup>()) {
        if (!popup->isNotice) popup->Hide(); // it would cover the shop
    }
    const auto wanted = static_cast<ResourceType>(item);
    if (wanted == ResourceType::Energy) return SpecialExtensionUI::ShowPopup(UIId::UIPopupName::PurchaseEnergyPopup);
    // Whatever is neither energy nor gold leads to the gem tab, an unexpected id included.
    const ShopTabIndex tab = wanted == ResourceType::Gold ? ShopTabIndex::Gold : ShopTabIndex::Gem;
    for (ShopWindow* shop : engine::FindAll<ShopWindow>()) {
        // A hidden shop, or one of another type, doesn't count: the loop passes it by and a window
        // is opened below.
        if (shop->IsVisible() && shop->shopType == ShopType::Normal)
            return wanted == ResourceType::Gold ? shop->OnCoinClicked() : shop->OnGemClicked();
    }
    SpecialExtensionUI::ShowAfWindow(UINameType::ShopWindow, ShopFromHeaderBar(tab));
}

void AddCatalogueClasses(engine::Classes& classes) {
    sessionServices->sellMore = SellMore;
    headerBarServices->makeShopProperties = ShopFromHeaderBar;
    menuRoutes->AddWindow(UINameType::ShopWindow, OpenShopWindow);
    menuRoutes->AddWindow(UINameType::ShopRazerWindow, OpenShopRazorWindow);
    menuRoutes->AddWindow(UINameType::EnergyPurchaseWindow, OpenEnergyPurchase);

    classes.Add<BoxOpenPanel>();
    classes.Add<EnergyPurchaseItem>();
    classes.Add<IAPConfirmPopup>();
    classes.Add<ItemCurrencyZumboToken>();
    classes.Add<PurchaseEnergyPopup>();
    classes.Add<ShopCampaignItem>();
    classes.Add<ShopCampaignSection>();
    classes.Add<ShopChestButton>();
    classes.Add<ShopChestItem>();
    classes.Add<ShopChetsSection>();
    classes.Add<ShopGemItem>();
    classes.Add<ShopGoldItem>();
    classes.Add<ShopRazerBanner>();
    classes.Add<ShopRazerGemItem>();
    classes.Add<ShopRazerItem>();
    classes.Add<ShopRazerRewardItem>();
    classes.Add<ShopSection>();
    classes.Add<ShopSectionController>();
    classes.Add<ShopSpecialItem>();
    classes.Add<ShopTabSelection>();
    classes.Add<ShopWindow>();
    classes.Add<SpecialPackSection>();
    classes.Add<TabSectionItem>();
}

} // namespace game
