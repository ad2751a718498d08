// Bundles that are paid outside the game: in the phone's store or by watching an ad.
#include "game/session/ShopViewModel.h"
#include "engine/core/Log.h"
#include "engine/core/Loop.h"
#include "game/account/ads/ShowAdEventData.h"
#include "game/account/payments/PurchaseProductEventData.h"
#include "game/backend/clients/APIGame.h"
#include "game/backend/core/ErrorScreens.h"
#include "game/backend/core/ExtensionException.h"
#include "game/backend/core/Failures.h"
#include "game/backend/models/ShopModels.h"
#include "game/core/CrashReportInstance.h"
#include "game/core/Logger.h"
#include "game/core/events/APIEventManager.h"
#include "game/session/SessionServices.h"
#include "game/ui/SpecialExtensionUI.h"
#include "game/ui/lookups/Localization.h"
#include "game/ui/panels/ToastNew.h"

namespace game {

using engine::PurchaseFailure;
using engine::StoreProduct;
using engine::Task;

// The store

static void ShowStoreFailure(const StoreProduct* product, PurchaseFailure reason, const std::string& message) {
    int number = static_cast<int>(reason);
    engine::Log::Error("purchase item failed: <{}> - <{}> - <{}>", product ? product->id : "", message, number);
    SpecialExtensionUI::HideApiLoadingScreen();
    errorScreens->showConfirm({.message = std::string(GetPurchaseFailReason(reason)), .title = "Purchase Error"});
}

static void AskForReport(const std::string& receipt, const std::string& failure) {
    auto send = [=](const std::string& email, const std::string& name, const std::string& comment) {
        ToastNew::Show("Thank you for report a problem");
        CrashReportInstance::UserFeedBack(fmt::format("UserFeedback IAP Failed: {} | {}", receipt, failure), email,
                                          name, comment);
    };
    auto close = [=] { Logger::CrashReportDebugLog(fmt::format("Validate Failed: {} | {}", receipt, failure)); };
    SpecialExtensionUI::ShowAfUserFeedback("Report a problem", "Please describe the problem ", send, close);
}

static Task<> ShowCheckFailure(std::string receipt, std::string failure, bool takesTooLong) {
    SpecialExtensionUI::HideApiLoadingScreen();
    co_await engine::DelayMs(150); // until that screen has gone
    if (takesTooLong) co_return errorScreens->showConfirm({.message = failure, .title = ""});
    errorScreens->showConfirm({.message = "An error has occurred when processing purchase!",
                               .title = Localization::Get(TextId::Common_Error),
                               .confirmCallback = [=] { AskForReport(receipt, failure); }});
}

void ShopViewModel::PostBuyIAP(Bundle item, Action callBack) {
    SpecialExtensionUI::ShowApiLoadingScreen();
    engine::Log::Info("Purchase item by using IAP store {}", item->Id);
    try {
        APIEventManager::Dispatcher().PostEvent(EventID::PurchaseIapProduct, StoreOrder(item, std::move(callBack)));
    } catch (const std::exception& e) {
        ExtensionException::ShowException(e);
    }
}

std::shared_ptr<PurchaseProductEventData> ShopViewModel::StoreOrder(Bundle item, Action callBack) {
    auto order = std::make_shared<PurchaseProductEventData>();
    order->productId = item->GetStoreIapProduct();
    order->price = item->Price;
    order->successCallback = [self = engine::Ref(this), item, callBack](const StoreProduct&) {
        SpecialExtensionUI::HideApiLoadingScreen();
        if (self && self->IsOfThisLogin()) Start(self->CompleteStorePurchase(item, callBack));
    };
    order->errorDescriptionCallback = ShowStoreFailure;
    order->errorReasonCallback = [](const StoreProduct* product, PurchaseFailure reason) {
        ShowStoreFailure(product, reason, std::to_string(static_cast<int>(reason)));
    };
    order->ourErrorCallback = [](const StoreProduct& product, const std::exception& e) {
        bool takesTooLong = dynamic_cast<const ProcessingIAPTooLong*>(&e);
        Start(ShowCheckFailure(product.receipt, e.what(), takesTooLong));
    };
    return order;
}

Task<> ShopViewModel::CompleteStorePurchase(Bundle item, Action callBack) {
    co_await ProcessSuccessBuy(item);
    if (callBack) callBack();
}

Task<ShopViewModel::Purchase> ShopViewModel::PostVerifyIapReceipt(std::string receipt, std::string source) const {
    return API::APIGame->VerifyIAP(std::move(receipt), std::move(source));
}

// Ads

void ShopViewModel::PostWatchAds(Bundle item, Action successCallback) {
    if (!sessionServices->canShowRewardedAd(item->AdItemName)) {
        return errorScreens->showConfirm({.message = "Cannot watch ads for now!\nPlease try again later", .title = ""});
    }
    sessionServices->trackButton("[Energy Popup]Ads");

    auto ad = std::make_shared<ShowAdEventData>();
    ad->adType = engine::AdKind::Rewarded;
    ad->adItemName = item->AdItemName;
    ad->errorCallback = [](const std::string& reason) { engine::Log::Error("{}", reason); };
    ad->onAdClosed = [self = engine::Ref(this), item, successCallback](const ShowAdEventData& closed) {
        if (self && self->IsOfThisLogin()) Start(self->ProcessDoneAds(closed.isRewarded, item, successCallback));
    };
    APIEventManager::Dispatcher().PostEvent(EventID::ShowAds, ad);
}

Task<> ShopViewModel::ProcessDoneAds(bool isRewarded, Bundle item, Action successCallBack) {
    if (!isRewarded) co_return errorScreens->showConfirm({.message = "You didn't finish the reward ads"});
    co_await Shown(PostBuyNonIAP(item, successCallBack));
}

} // namespace game
