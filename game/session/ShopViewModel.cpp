#include "game/session/ShopViewModel.h"

#include "game/account/tracking/AttributionInstance.h"
#include "game/backend/clients/APIGame.h"
#include "game/backend/core/APIManager.h"
#include "game/backend/core/ExtensionException.h"
#include "game/backend/core/Failures.h"
#include "game/backend/core/OpenRequests.h"
#include "game/backend/core/ReadCurrent.h"
#include "game/backend/models/HeroModels.h"
#include "game/backend/models/ShopModels.h"
#include "game/core/Logger.h"
#include "game/core/events/AttributionEventData.h"
#include "game/core/time/ServiceTime.h"
#include "game/session/APIData.h"
#include "game/session/CanAfford.h"
#include "game/session/EquipmentViewModel.h"
#include "game/session/MyInfoViewModel.h"
#include "game/session/SessionServices.h"
#include "game/ui/SpecialExtensionTracking.h"
#include "game/ui/SpecialExtensionUI.h"

#include <cmath>
#include <optional>
#include <stdexcept>

namespace game {

using engine::Cancelled;
using engine::Task;

ShopViewModel::ShopViewModel() {
    onAnsweredLate->Add(this, &ShopViewModel::ShowAnsweredLate);
}

// The catalogue

Task<std::shared_ptr<ShopListDataModel>> ShopViewModel::FetchShopList() {
    return FetchShop(fetchingShop.Restart());
}

Task<> ShopViewModel::Refresh() {
    co_await FetchShop(fetchingShop.Token());
}

Task<std::shared_ptr<ShopListDataModel>> ShopViewModel::FetchShop(engine::CancelToken cancel) {
    auto shop = co_await ReadCurrent({"v1/shop"}, [cancel] { return API::APIGame->GetShopList(cancel); });
    if (!shop) throw std::runtime_error("The server sent no shop");
    shopModel = shop;
    fetchedAt = ServiceTime::CurrentUnixTime();
    IndexBundles();
    OnPropertyChanged(Property::ShopModel);
    co_return shop;
}

Task<ShopViewModel::Bundle> ShopViewModel::GetShopInfo(std::string bundleId) {
    FirstPurchaseShopItemData = co_await API::APIGame->GetShopInfo(std::move(bundleId));
    co_return FirstPurchaseShopItemData;
}

void ShopViewModel::FilterShopList(std::vector<Bundle> newShop) {
    if (!shopModel) return;
    shopModel->UpdateBundleData(std::move(newShop));
    IndexBundles();
}

void ShopViewModel::IndexBundles() {
    DicShopItemById.clear();
    for (const Bundle& bundle : shopModel->BundleDatas) DicShopItemById.try_emplace(bundle->Id, bundle);
}

bool ShopViewModel::IsHavePackage(EnumShopPackage typePackage) const {
    auto found = DicShopItemById.find(engine::EnumName(typePackage));
    if (found == DicShopItemById.end()) return false;
    switch (typePackage) {
    case EnumShopPackage::gold_package:
    case EnumShopPackage::equipment_pack:
    case EnumShopPackage::special_pack_day_7: return found->second->AllPurchaseCount() >= found->second->Limit;
    default: return true;
    }
}

ShopViewModel::Bundle ShopViewModel::GetItemPackage(EnumShopPackage typePackage) const {
    return IsHavePackage(typePackage) ? DicShopItemById.find(engine::EnumName(typePackage))->second : nullptr;
}

// Purchases within the game

Task<> ShopViewModel::PostBuyTriggerPackage(EnumShopPackage typePackage, Action successCallBack,
                                            Action failedCallBack) {
    auto found = DicShopItemById.find(engine::EnumName(typePackage));
    if (found == DicShopItemById.end()) {
        if (failedCallBack) failedCallBack();
        Logger::LogError(fmt::format("Can not get shop item: {}", engine::EnumName(typePackage)));
        co_return;
    }
    Bundle item = found->second;
    try {
        if (item->UseAd) co_return PostWatchAds(item, successCallBack);
        if (!item->UseGameItem) co_return PostBuyIAP(item, successCallBack);
        co_await PostBuyNonIAP(item);
        if (successCallBack) successCallBack();
    } catch (const Cancelled&) {
        throw;
    } catch (const std::exception& e) {
        if (failedCallBack) failedCallBack();
        ExtensionException::ShowException(e);
    }
}

Task<ShopViewModel::Purchase> ShopViewModel::PostBuyNonIAP(Bundle item, Action manualCompleteCallBack) {
    SpecialExtensionTracking::TrackingButtonBuy();
    if (item->UseGameItem && !CanAfford(item->ItemTypePrice, std::llround(std::ceil(item->Price)))) throw Cancelled();
    Task<Purchase> buying = item->UseAd ? BuyWithWatchedAd(item->Id) : API::APIGame->PurchaseNonIap(item->Id);
    co_return co_await Buy(std::move(buying), item, std::move(manualCompleteCallBack));
}

Task<ShopViewModel::Purchase> ShopViewModel::PostBuyTest(Bundle item, Action callback) {
    return Buy(API::APIGame->BuyTest(item->Id), item, std::move(callback));
}

Task<ShopViewModel::Purchase> ShopViewModel::Buy(Task<Purchase> buying, Bundle item, Action complete) {
    std::optional<ApiLoading> loading(std::in_place);
    Purchase purchase = co_await buying;
    loading.reset();
    if (purchase) item->TakeContents(purchase->bundle_data);
    complete ? complete() : Start(ProcessSuccessBuy(item));
    co_return purchase;
}

static void TrackPurchase(const ShopBundleDataModel& item) {
    PostAttributionEvent(
        {.eventName = AttributionInstance::GetInAppPurchaseEventId(item.GetStoreIapProduct()), .value = item.Price});
}

Task<> ShopViewModel::ProcessSuccessBuy(Bundle item) {
    try {
        TrackPurchase(*item);
        sessionServices->showReward(*item);
    } catch (const std::exception& e) {
        Logger::LogException(e);
    }
    item->CountPurchase();
    co_await RefetchShop();
    co_await RefetchBelongings(item);
}

Task<> ShopViewModel::RefetchShop() {
    auto fetching = FetchShopList();
    return LoggedIfNotReplaced(std::move(fetching), fetchingShop.Token());
}

Task<> ShopViewModel::RefetchBelongings(Bundle bought) {
    if (!bought->EquipmentIds.empty()) co_await APIManager::Data().EquipmentViewModel->Refetch();
    co_await Logged(APIManager::Data().VmMyInfo->FetchMyInfo());
}

Task<std::vector<OpenBoxReward>> ShopViewModel::PostOpenBoxes(std::string boxId, std::int32_t amount) const {
    return API::APIGame->PostOpenPost(std::move(boxId), amount);
}

bool ShopViewModel::IsOfThisLogin() const {
    return APIManager::Data().ShopViewModel.get() == this;
}

} // namespace game
