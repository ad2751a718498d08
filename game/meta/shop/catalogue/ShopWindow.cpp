/*
 * Opens the shop, builds its tabs and strip from the catalogue, and passes taps on to the right
 * kind of purchase. The openers copy the catalogue into the window's properties; Build filters and
 * sorts it into sectionData and shopItems, from which the strip and the tabs are made. Tabs, strip
 * and sectionData share one index, so they have to be rebuilt together. New data arrives through
 * TakeCatalogue and then Reload, which puts the player back where they were. Tabs and strip drive
 * each other only between OnCameIn and OnWentOut, and silent selection keeps that from going round
 * in circles.
 */
#include "game/meta/shop/catalogue/ShopWindow.h"

#include "engine/core/Log.h"
#include "game/backend/core/APIManager.h"
#include "game/core/events/AttributionEventData.h"
#include "game/core/time/ServiceTime.h"
#include "game/meta/menu/hub/MainMenuUiManager.h"
#include "game/meta/menu/hub/MenuRoutes.h"
#include "game/meta/shop/catalogue/ShopMarketplace.h"
#include "game/meta/shop/catalogue/ShopPurchases.h"
#include "game/session/APIData.h"
#include "game/session/CanAfford.h"
#include "game/session/DayViewModel.h"
#include "game/session/ShopViewModel.h"
#include "game/ui/SpecialExtensionTracking.h"
#include "game/ui/SpecialExtensionUI.h"

#include <algorithm>

using namespace engine;

namespace game {
namespace {

constexpr float buyingPause = 1.5f; // seconds in which further taps buy nothing

// A TimeEnd of 0 means no end; otherwise the bundle goes at that very millisecond. Stock counts
// only for bundles that use the store: with a Limit of 3 the third purchase removes one, while a
// Limit of 0 sets no bound. A sold-out bundle with a RefreshAt stays, as it is due to return.
bool IsOnSale(const ShopBundle& bundle) {
    const auto now = ServiceTime::CurrentTime().time_since_epoch();
    if (bundle->TimeEnd != 0 && now >= std::chrono::milliseconds(bundle->TimeEnd)) return false;
    const bool isSoldOutForGood = bundle->IsSoldOut && bundle->RefreshAt == 0;
    const bool isUsedUp = bundle->Limit >= 1 && bundle->AllPurchaseCount() >= bundle->Limit;
    return !UsesStore(*bundle) || !(isUsedUp || isSoldOutForGood);
}

void PutCatalogueInto(ShopWindowProperties& props) {
    const auto& catalogue = APIManager::Data().ShopViewModel->shopModel;
    // Without a catalogue the properties keep what they already held.
    if (!catalogue) return;
    props.sectionData = catalogue->SectionDatas;
    props.shopItems = catalogue->BundleDatas;
}

/// The window below brings its own header bar back when it is uncovered.
void OpenWithCatalogue(const MenuRequest& request, const std::shared_ptr<ShopWindowProperties>& props) {
    PutCatalogueInto(*props);
    // Manager and screen are captured by value, because the action outlives the request it is made
    // from.
    props->OnBackAction = [manager = request.manager, screen = request.screen] { manager->CloseWindow(screen); };
    request.Open(props);
}

} // namespace

Task<> OpenShopWindow(MenuRequest request) {
    co_await FetchCatalogue();
    auto props = request.properties ? std::dynamic_pointer_cast<ShopWindowProperties>(request.properties)
                                    : std::make_shared<ShopWindowProperties>();
    // The cast gives null for properties of another type, which ends the opening here, after the
    // fetch.
    if (!props) throw std::invalid_argument("The shop needs ShopWindowProperties");
    OpenWithCatalogue(request, props);
    PostAttributionEvent({.eventName = "visit_shop"});
}

Task<> OpenShopRazorWindow(MenuRequest request) {
    // Fetches only if there is no catalogue yet, whereas OpenShopWindow does so at each opening.
    if (!APIManager::Data().ShopViewModel->shopModel) co_await FetchCatalogue();
    OpenWithCatalogue(request, std::make_shared<ShopWindowProperties>());
}

void ShopWindow::AddListeners() {
    shopSectionController->onItemSelect = std::bind_front(&ShopWindow::OnItemSelect, this);
    shopSectionController->onKovexShopCallback = [self = Ref(this)](const auto& result) {
        Start(OnKovexShopCallback(self, result));
    };
    buttonKovexBonus->onClick.Add(this, &ShopWindow::OnGoToKovexBonus);
    inTransitionFinished.Add(this, &ShopWindow::OnCameIn);
    outTransitionFinished.Add(this, &ShopWindow::OnWentOut);
    onNewDay->Add(this, [this] {
        // Reload builds from the properties, so the catalogue has to be put there first.
        TakeCatalogue();
        Reload();
    });
}

// Building

void ShopWindow::OnSetProperties(ShopWindowProperties& props) {
    // Comes first because IndexOf counts the sections that Build has made.
    Build(props);
    // Already before it comes in, so that the strip doesn't jump in front of the player.
    const int index = props.isChange ? IndexOf(props.highlightTabIndex) : 0;
    tabSelection->SetSelect(index, true);
    Start(shopSectionController->ForceScroll(index));
    // The jump is used up here, so the same properties start at the first section next time.
    props.isChange = false;
    props.highlightTabIndex = ShopTabIndex::None;
}

void ShopWindow::Build(ShopWindowProperties& props) {
    Log::Info("Reload window ");
    isStale = false;
    // Filters a copy. The properties keep the full catalogue, so a later Build can judge afresh
    // what is on sale.
    sectionData = props.sectionData;
    std::erase_if(sectionData, [this](const ShopSectionDataModel& section) {
        // A section without a category shows up in both types of shop.
        return !section.Category.empty() && section.Category != EnumName(shopType);
    });
    // Stable, so sections of equal Order stay as the catalogue lists them.
    std::ranges::stable_sort(sectionData, {}, &ShopSectionDataModel::Order);
    shopItems = props.shopItems;
    std::erase_if(shopItems, std::not_fn(IsOnSale));
    APIManager::Data().ShopViewModel->FilterShopList(shopItems);

    shopSectionController->SetData(sectionData, shopItems);
    // Sections without a view are dropped before the titles are gathered, or a tab's index would
    // point at the wrong section. IsBuilt has to see the same filtered bundles as SetData did.
    std::erase_if(sectionData, [this](auto& section) { return !shopSectionController->IsBuilt(section, shopItems); });
    std::vector<std::string> titles;
    for (const ShopSectionDataModel& section : sectionData) titles.push_back(section.Name);
    tabSelection->SetData(titles);

    buttonKovexBonus->GetObject().SetActive(IsMarketplaceOpen());
    props.HeaderBarWindowName = shopType == ShopType::Normal ? "Shop" : "Razer Shop";
    OnUncovered();
}

void ShopWindow::TakeCatalogue() {
    PutCatalogueInto(Properties());
}

void ShopWindow::Reload() {
    // Set before the check, so that a window out of sight remembers the reload; OnCameIn makes up
    // for it and Build clears the mark.
    isStale = true;
    if (!IsVisible()) return;
    const int tab = std::max(tabSelection->Selected(), 0);
    const std::int32_t section = tab < std::ssize(sectionData) ? sectionData[tab].Id : 0;
    // Place and section id have to be read before Build replaces the strip.
    const float beyond = shopSectionController->DistanceFrom(tab);
    Build(Properties());

    // A section goes with its last bundle; then its neighbour takes the place.
    const int kept = shopSectionController->IndexOf(section);
    // If the section at index 1 is gone, the one that followed it now has index 1. If the last of
    // five is gone, min(4, 3) picks the new last one. An empty strip gives -1, which turns the
    // tabs off and is ignored by the scroll.
    const int index = kept >= 0 ? kept : std::min(tab, shopSectionController->Count() - 1);
    tabSelection->SetSelect(index, true);
    Start(shopSectionController->ForceScroll(index, kept >= 0 ? beyond : 0));
}

Task<> ShopWindow::FetchAnew() {
    co_await APIManager::Data().ShopViewModel->RefetchShop();
    TakeCatalogue();
    Reload();
}

// Tabs

void ShopWindow::OnCameIn() {
    OnWentOut(); // a way out that was cut short has told nobody
    tabSelection->onValueChanged.Add(this, &ShopWindow::OnTabChanged);
    shopSectionController->onScrollingIndexChanged.Add(this, &ShopWindow::OnScrollingIndexChanged);
    if (isStale) Reload();
}

void ShopWindow::OnWentOut() {
    tabSelection->onValueChanged.Remove(this, &ShopWindow::OnTabChanged);
    shopSectionController->onScrollingIndexChanged.Remove(this, &ShopWindow::OnScrollingIndexChanged);
}

void ShopWindow::OnTabChanged(int index) {
    Start(shopSectionController->ScrollToSection(index));
    // The index is valid because Build makes one tab for each entry of sectionData; at() would
    // throw on any other.
    SpecialExtensionTracking::TrackingButtonEvent("[Shop]" + sectionData.at(index).Name);
}

/// Gems and gold are the last two sections.
int ShopWindow::IndexOf(ShopTabIndex tab) const {
    if (tab == ShopTabIndex::None) return 0;
    // Of five sections, gold is 4 and gems are 3. This relies on the catalogue's order, not on
    // what the sections hold.
    return shopSectionController->Count() - (tab == ShopTabIndex::Gold ? 1 : 2);
}

void ShopWindow::GoTo(ShopTabIndex tab) {
    // Silent, since OnTabChanged would otherwise start a second scroll and track a tap on a tab
    // that nobody made.
    tabSelection->SetSelect(IndexOf(tab), true);
    Start(shopSectionController->ScrollToSection(IndexOf(tab)));
}

// Buying

void ShopWindow::OnItemSelect(AShopItem& cell, const ShopBundle& bundle) {
    if (isBuying) return;
    const ShopOrder order{.shop = this, .bundle = bundle, .buySuccess = cell.onPurchaseSuccess};
    switch (KindOf(*bundle)) {
    // An ad returns at once and so doesn't start the pause.
    case BundleKind::Ad: return BuyWithAd(order);
    case BundleKind::GameCurrency:
        // When AskToBuy returns false, no pause starts and the next tap counts. Otherwise the
        // pause runs from the question, not from the player's answer.
        if (!AskToBuy(*bundle, [order] { Start(BuyWithGameCurrency(order)); })) return;
        break;
    case BundleKind::Razer: BuyWithRazer(order); break;
    case BundleKind::Store: BuyWithStore(order); break;
    }
    isBuying = true;
    // The pause ends by time alone and doesn't wait for the purchase.
    CallAfter(*this, buyingPause, [this] { isBuying = false; });
}

void ShopWindow::OnGoToKovexBonus() {
    Start(VisitMarketplace(shopSectionController->onKovexShopCallback));
}

} // namespace game
