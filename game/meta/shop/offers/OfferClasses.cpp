/*
 * Registers the component classes of the offers and routes menu requests to their popups. Each
 * route goes through OpenerOf to OpenOffer.
 */
#include "engine/assets/Classes.h"
#include "game/meta/menu/hub/MenuRoutes.h"
#include "game/meta/shop/catalogue/ShopPurchases.h"
#include "game/meta/shop/offers/SpecialOfferPopup.h"
#include "game/meta/shop/offers/TriggerPackPopups.h"
#include "game/ui/SpecialExtensionUI.h"

namespace game {

static engine::Task<> OpenOffer(UIId::UIPopupName popup) {
    // The catalogue is awaited first because the offers read their bundles from it as they appear.
    co_await FetchCatalogue();
    SpecialExtensionUI::ShowPopup(popup);
}

static MenuRoutes::Opener OpenerOf(UIId::UIPopupName popup) {
    // The popup id is captured by value, since the opener runs long after registration.
    return [popup](const MenuRequest&) { return OpenOffer(popup); };
}

void AddOfferClasses(engine::Classes& classes) {
    classes.Add<PackItem>();
    classes.Add<SpecialOfferPanelBasePack>();
    classes.Add<SpecialOfferPanelFirstPurchase>();
    classes.Add<SpecialOfferPopup>();
    classes.Add<TriggerPackAmountPopup>();
    classes.Add<TriggerPackRewardsPopup>();

    // Relies on `menuRoutes` existing already when the classes are added.
    menuRoutes->AddPopup(UINameType::SpecialOfferWindow, OpenerOf(UIId::UIPopupName::SpecialOfferPopup));
    menuRoutes->AddWindow(UINameType::GoldPackPanel, OpenerOf(UIId::UIPopupName::TriggerPackGoldPopup));
    menuRoutes->AddWindow(UINameType::EquipPackPanel, OpenerOf(UIId::UIPopupName::TriggerPackEquipPopup));
    menuRoutes->AddWindow(UINameType::Day7PackPanel, OpenerOf(UIId::UIPopupName::TriggerPackSevenDayPopup));
}

} // namespace game
