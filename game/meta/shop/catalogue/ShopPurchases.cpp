/*
 * Takes an order through one of four ways to pay and on to a common ending, in which the purchase
 * is counted and the catalogue, the window and the player's belongings are refreshed. An ad
 * watched to its end goes on as a purchase with game currency, which ends in OnPurchaseSuccess;
 * the store and the payment page end in OnStoreSuccess. Waiting coroutines and callbacks hold
 * their own copy of the order, since the caller's may be gone before the payment is settled.
 */
#include "game/meta/shop/catalogue/ShopPurchases.h"

#include "engine/core/Log.h"
#include "engine/core/Loop.h"
#include "engine/data/Numbers.h"
#include "game/account/ads/AdService.h"
#include "game/account/ads/RewardedAd.h"
#include "game/account/payments/RazerService.h"
#include "game/account/tracking/AttributionInstance.h"
#include "game/backend/core/APIManager.h"
#include "game/backend/core/Failures.h"
#include "game/core/events/AttributionEventData.h"
#include "game/meta/shop/catalogue/ShopWindow.h"
#include "game/meta/shop/rewards/RewardCollectedPopup.h"
#include "game/session/APIData.h"
#include "game/session/ListHeroViewModel.h"
#include "game/session/MyInfoViewModel.h"
#include "game/session/ShopViewModel.h"
#include "game/session/StorePurchase.h"
#include "game/ui/SpecialExtensionUI.h"
#include "game/ui/popups/ConfirmPopup.h"

#include <algorithm>

using namespace engine;

namespace game {

Task<> FetchCatalogue() {
    ApiLoading loading;
    co_await APIManager::Data().ShopViewModel->FetchShopList();
}

// What was bought

/// Amounts of a repeated id are added to its first entry.
static RewardCollectedPopupProperties::Pairs SummedItems(const std::vector<std::string>& ids,
                                                         const std::vector<std::int32_t>& amounts) {
    RewardCollectedPopupProperties sums;
    // Ids and amounts belong together by position. The shorter list sets the end, and an id that
    // isn't a number is skipped. Ids "7", "9", "7" with amounts 10, 5, 20 give 30 of item 7 and 5
    // of item 9.
    for (std::size_t i = 0; i < std::min(ids.size(), amounts.size()); ++i) {
        if (const auto id = ParseNumber<int>(ids[i])) sums.AddItem(*id, amounts[i]);
    }
    return sums.items;
}

RewardCollectedPopupProperties RewardsOfPurchase(const ShopBundleDataModel& bundle) {
    auto rewards = RewardCollectedPopupProperties::Of(bundle);
    rewards.items = SummedItems(bundle.ItemIds, bundle.ItemAmount);
    if (!HasRazerId(bundle) && bundle.AllPurchaseCount() == 0) {
        // The bonus is summed apart from the items: 10 of item 7 with a bonus of 5 more stay two
        // entries and don't become one of 15.
        std::ranges::copy(SummedItems(bundle.BonusItem, bundle.BonusItemAmount), std::back_inserter(rewards.items));
    }
    return rewards;
}

static void PresentPurchase(const ShopBundleDataModel& bundle) {
    RewardCollectedPopupProperties rewards = RewardsOfPurchase(bundle);
    if (!rewards.heroes.empty()) {
        // The closure needs its own copy of the heroes, because the rewards themselves are moved
        // into the popup before it can close.
        rewards.OnClose = [heroes = rewards.heroes] {
            Start(Logged(APIManager::Data().VmListHero->ReloadHeroList()));
            RewardCollectedPopup::ShowHero(heroes);
        };
    }
    RewardCollectedPopup::Open(std::move(rewards));
}

// What follows a purchase

/// A delay that ends its caller when the player has logged out meanwhile.
static Task<> DelayWithinLogin(int milliseconds) {
    // A different shop model after the delay means another login. The exception then keeps the
    // caller from refreshing for the wrong player.
    const auto before = APIManager::Data().ShopViewModel;
    co_await DelayMs(milliseconds);
    if (APIManager::Data().ShopViewModel != before) throw Cancelled();
}

Task<> RefreshWindowData(Ref<ShopWindow> shop) {
    co_await DelayWithinLogin(500);
    co_await APIManager::Data().ShopViewModel->RefetchShop();
    // The window may have been closed while the catalogue was fetched; the shared model is up to
    // date all the same.
    if (shop) shop->TakeCatalogue();
}

Task<> RefreshBalances() {
    co_await Logged(APIManager::Data().VmMyInfo->FetchMyInfo());
}

static Task<> RefreshAfterPurchase(ShopOrder order) {
    // Must come after the goods are worked out: RewardsOfPurchase adds the first bonus only while
    // the count is still 0.
    order.bundle->CountPurchase();
    co_await RefreshWindowData(order.shop);
    if (order.shop) order.shop->Reload();
    co_await APIManager::Data().ShopViewModel->RefetchBelongings(order.bundle);
}

// The goods are shown before anything is fetched: on a slow line the player would be elsewhere by then.

static Task<> OnPurchaseSuccess(ShopOrder order, bool showRewards) {
    Log::Info("purchase iap success");
    // False when the cell has its own way to show the goods, which would otherwise appear twice.
    if (showRewards) PresentPurchase(*order.bundle);
    PostAttributionEvent(
        {.eventName = AttributionInstance::GetInAppPurchaseEventId(order.bundle->Name), .value = order.bundle->Price});
    co_await RefreshAfterPurchase(order);
}

static Task<> OnStoreSuccess(ShopOrder order) {
    Log::Info("purchase iap success");
    // Goes first, or the loading screen could cover the rewards.
    SpecialExtensionUI::HideApiLoadingScreen();
    PresentPurchase(*order.bundle);
    co_await RefreshAfterPurchase(order);
}

// The ways to pay

void BuyWithAd(const ShopOrder& order) {
    const ShopBundleDataModel& bundle = *order.bundle;
    // With no ads left it ends here, before an ad is looked for or requested.
    if (!APIManager::Data().ShopViewModel->CheckAdsLeft(bundle)) return;
    if (!AdService::Instance().CanShowAd(AdKind::Rewarded, bundle.AdItemName)) {
        return SpecialExtensionUI::ShowConfirm({.message = "Cannot watch ads for now!\nPlease try again later"});
    }
    // The order is captured by value, because the ad ends long after this function has returned
    // and the reference may no longer hold.
    RequestRewardedAd(bundle.AdItemName, [order](bool isRewarded) {
        if (isRewarded) return Start(BuyWithGameCurrency(order));
        SpecialExtensionUI::ShowConfirm({.message = "You didn't finish the reward ads", .title = "Notice"});
    });
}

Task<> BuyWithGameCurrency(ShopOrder order) {
    auto present = [order] {
        if (!order.buySuccess) return Start(OnPurchaseSuccess(order, true));
        // The cell decides when to call back. Until then nothing is refreshed, so the shop isn't
        // reloaded under a cell that is still showing its goods.
        order.buySuccess(order.bundle, [order] { Start(OnPurchaseSuccess(order, false)); });
    };
    auto showRefusal = [](const std::exception& failure) {
        ExtensionException::ShowException(failure, {.title = "Purchase Error"});
    };
    auto buying = APIManager::Data().ShopViewModel->PostBuyNonIAP(order.bundle, present);
    // After a failure, which showRefusal has put before the player, the balances are not fetched.
    if (co_await Reported(buying, showRefusal)) co_await RefreshBalances();
}

static void OnRazerResult(ShopOrder order, const std::string& paidBundleId) {
    // The result names the bundle that was paid for; one for another bundle must not complete this
    // order.
    if (paidBundleId == order.bundle->Id) Start(OnStoreSuccess(order));
}

/// The game waits only until the page has opened: who doesn't pay there goes on playing.
static Task<> OpenPaymentPage(ShopOrder order) {
    ApiLoading loading;
    // The callback stores a copy of the order, so the result can still arrive after this coroutine
    // and its loading screen have ended.
    co_await RazerService::Instance().Buy(order.bundle->Id, std::bind_front(OnRazerResult, order));
}

void BuyWithRazer(const ShopOrder& order) {
    Start(OpenPaymentPage(order));
}

void BuyWithStore(const ShopOrder& order) {
    BuyInStore(*order.bundle, [order] { Start(OnStoreSuccess(order)); }, {.logName = order.bundle->Name});
}

} // namespace game
