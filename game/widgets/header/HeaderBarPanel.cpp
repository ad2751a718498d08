/*
 * Connects the header bar to the rest of the main menu. Changes of the player's data or inventory
 * lead to `RefreshData`, and an appearance event from the open window sets both the look and the
 * action behind the back button. Clicks on currencies open the energy popup or the shop. Parts
 * that belong to the shop and the mails are reached through `headerBarServices`, so the panel
 * doesn't depend on them directly.
 */
#include "game/widgets/header/HeaderBarPanel.h"

#include "game/backend/models/AccountModels.h"
#include "game/core/events/APIEventManager.h"
#include "game/session/MyInfoViewModel.h"
#include "game/ui/SpecialExtensionUI.h"
#include "game/ui/windows/BaseMainMenuWindow.h"

using namespace engine;

namespace game {
namespace {

const PerApp<Ref<HeaderBarPanel>> instance;

} // namespace

Ref<HeaderBarPanel>& HeaderBarPanel::Instance() {
    return *instance;
}

void HeaderBarPanel::OnCreated() {
    PanelController::OnCreated();
    // The first panel stays the instance; one created while it is still set doesn't replace it.
    if (!Instance()) Instance() = this;
}

void HeaderBarPanel::AddListeners() {
    headerBarComponent->onGemClick().Add(this, &HeaderBarPanel::OnGemClicked);
    headerBarComponent->onCoinClick().Add(this, &HeaderBarPanel::OnCoinClicked);
    headerBarComponent->onEnergyClick().Add(this, &HeaderBarPanel::OnEnergyClicked);
    headerBarComponent->onBackClick().Add(this, &HeaderBarPanel::OnBackClick);
    menuBackKey->Add(this, &HeaderBarPanel::OnBackKey);
    EventDispatcher& bus = APIEventManager::Dispatcher();
    bus.RegisterListener(EventID::UserInventoryItemUpdate, this, &HeaderBarPanel::RefreshData);
    bus.RegisterListener(EventID::ChangeHeaderBarAppearance, this, &HeaderBarPanel::OnChangeAppearance);
}

void HeaderBarPanel::OnPropertiesSet() {
    if (const auto& info = Properties().myInfoData) {
        // Properties can be set again with the same view model. Removing the listener first keeps
        // it from being registered twice and refreshing twice for one change.
        info->PropertyChanged.Remove(this, &HeaderBarPanel::RefreshData);
        info->PropertyChanged.Add(this, &HeaderBarPanel::RefreshData);
    }
    RefreshData();
}

void HeaderBarPanel::RefreshData() {
    const auto& viewModel = Properties().myInfoData;
    const auto info = viewModel ? viewModel->MyInfo() : nullptr;
    // Without a view model or loaded player data, the bar keeps what it last showed.
    if (!info) return;
    // Only energy has a limit here; coins and gems are passed without one.
    headerBarComponent->ReloadData(*info, {.energyLimit = DataMyInfo::fullEnergy, .silent = true});
}

void HeaderBarPanel::OnChangeAppearance(const IHeaderBarAppearanceConfig& wish) {
    headerBarComponent->ShowAs(wish);
    // Replaced with each appearance, even by an empty action, so that the way back of an earlier
    // window doesn't linger.
    overrideBackClicked = wish.OnBackAction;
}

Task<> HeaderBarPanel::RefreshUnreadMails() {
    // Without this hook the mail mark stays as it is.
    if (!headerBarServices->fetchNewMails) co_return;
    int newMails = co_await headerBarServices->fetchNewMails();
    headerBarComponent->ShowMailNotification(newMails > 0);
}

// Presses the button on the screen instead of going back itself, so the key does nothing while
// that button is inactive.
void HeaderBarPanel::OnBackKey() {
    Button& button = *headerBarComponent->buttonBack;
    if (button.IsActive()) button.Click();
}

void HeaderBarPanel::OnBackClick() {
    // The action may bring up another window, whose appearance event assigns
    // `overrideBackClicked`. Calling a copy keeps the running function alive through that.
    auto goBack = overrideBackClicked; // it changes with the next window
    if (goBack) goBack();
}

void HeaderBarPanel::OnEnergyClicked() {
    SpecialExtensionUI::ShowPopup(UIId::UIPopupName::PurchaseEnergyPopup);
}

void HeaderBarPanel::OnGemClicked() {
    GoToShop(ShopTabIndex::Gem, &IShopWindow::OnGemClicked);
}

void HeaderBarPanel::OnCoinClicked() {
    GoToShop(ShopTabIndex::Gold, &IShopWindow::OnCoinClicked);
}

// `select` is the `IShopWindow` method that switches an open shop to the wanted place, while `tab`
// serves a shop that has yet to open. Without a UI manager or a current window, the shop is opened
// too.
void HeaderBarPanel::GoToShop(ShopTabIndex tab, void (IShopWindow::*select)()) {
    const auto& uiManager = Properties().uiManager;
    WindowScreen* current = uiManager ? uiManager->GetCurrentOpeningWindow() : nullptr;
    bool isShop = current && current->ScreenName() == EnumName(UINameType::ShopWindow);
    if (auto* shop = isShop ? dynamic_cast<IShopWindow*>(current) : nullptr) return (shop->*select)();

    SpecialExtensionUI::ShowAfWindow(UINameType::ShopWindow, headerBarServices->makeShopProperties(tab));
}

} // namespace game
