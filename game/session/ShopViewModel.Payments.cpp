// Bundles that are paid outside the game: in the phone's store or by watching an ad.
#include "game/session/ShopViewModel.h"
#include "game/account/ads/RewardedAd.h"
#include "game/account/payments/LateGoods.h"
#include "game/backend/clients/APIGame.h"
#include "game/backend/core/ErrorScreens.h"
#include "game/backend/core/Failures.h"
#include "game/backend/core/OpenRequests.h"
#include "game/backend/models/ShopModels.h"
#include "game/core/time/ExtensionTime.h"
#include "game/session/SendWaiting.h"
#include "game/session/StorePurchase.h"
#include "game/ui/SpecialExtensionTracking.h"
#include "game/ui/SpecialExtensionUI.h"
#include "game/ui/lookups/Localization.h"
#include "game/ui/panels/ToastNew.h"

namespace game {

using engine::Task;

// The store

void ShopViewModel::PostBuyIAP(Bundle item, Action callBack) {
    auto onPaid = [self = engine::Ref(this), item, callBack] {
        SpecialExtensionUI::HideApiLoadingScreen();
        if (!self || !self->IsOfThisLogin()) return;
        Start(self->ProcessSuccessBuy(item));
        if (callBack) callBack();
    };
    BuyInStore(*item, onPaid,
               {.refusalButton = "Ok", .delayTitle = "", .errorTitle = Localization::Get(TextId::Common_Error)});
}

/// Corrects the catalogue by what was given.
static Task<ShopViewModel::Purchase> ListAsGiven(Task<ShopViewModel::Purchase> verifying,
                                                 decltype(ShopViewModel::DicShopItemById) bundles) {
    const ShopViewModel::Purchase purchase = co_await verifying;
    const auto listed = purchase ? bundles.find(purchase->bundle_data.Id) : bundles.end();
    if (listed != bundles.end()) listed->second->TakeContents(purchase->bundle_data);
    co_return purchase;
}

Task<ShopViewModel::Purchase> ShopViewModel::PostVerifyIapReceipt(std::string receipt, std::string source) const {
    return ListAsGiven(API::APIGame->VerifyIAP(std::move(receipt), std::move(source)), DicShopItemById);
}

// Ads

static constexpr const char* purchasePath = "v1/shop/buy";

static engine::Json PurchaseBody(const std::string& bundleId) {
    return engine::Json::Object({{"bundle_id", bundleId}});
}

bool ShopViewModel::CheckAdsLeft(const ShopBundleDataModel& item) const {
    if (openRequests->IsAwaited(purchasePath, PurchaseBody(item.Id).Dump())) {
        errorScreens->showConfirm({.message = earnedLaterText});
        return false;
    }
    // The screen may hold the bundle as it was before the last ad.
    const auto listed = DicShopItemById.find(item.Id);
    const ShopBundleDataModel& current = listed == DicShopItemById.end() ? item : *listed->second;
    const bool isOfToday = fetchedAt >= ExtensionTime::ToUnixTimeSeconds(ServiceTime::TodayAtMidnight());
    const bool isLeft = !isOfToday || current.Limit < 1 || current.TodayPurchasedCount() < current.Limit;
    if (!isLeft) ToastNew::Show("You have no ads view today!");
    return isLeft;
}

void ShopViewModel::PostWatchAds(Bundle item, Action successCallback) {
    if (!CheckAdsLeft(*item)) return;
    if (!CanShowRewardedAd(item->AdItemName)) {
        return errorScreens->showConfirm({.message = "Cannot watch ads for now!\nPlease try again later", .title = ""});
    }
    SpecialExtensionTracking::TrackingButtonWatchAds();
    RequestRewardedAd(item->AdItemName, [self = engine::Ref(this), item, successCallback](bool isRewarded) {
        if (self && self->IsOfThisLogin()) Start(self->ProcessDoneAds(isRewarded, item, successCallback));
    });
}

Task<ShopViewModel::Purchase> ShopViewModel::BuyWithWatchedAd(std::string bundleId) {
    return EarnedNowOrLater(API::APIGame->Request<Purchase>(
        {.path = purchasePath, .selectToken = "data", .data = PurchaseBody(bundleId), .mustArrive = true}));
}

void ShopViewModel::ShowAnsweredLate(const std::string& path, const std::string& answer) const {
    if (path != purchasePath || !IsOfThisLogin()) return;
    const auto purchase = engine::Json::Parse(answer)["data"].To<Purchase>();
    if (purchase) Start(ShowLateGoods(std::make_shared<ShopBundleDataModel>(purchase->bundle_data)));
}

Task<> ShopViewModel::ProcessDoneAds(bool isRewarded, Bundle item, Action successCallBack) {
    if (!isRewarded) co_return errorScreens->showConfirm({.message = "You didn't finish the reward ads"});
    co_await Shown(PostBuyNonIAP(item, successCallBack));
}

} // namespace game
