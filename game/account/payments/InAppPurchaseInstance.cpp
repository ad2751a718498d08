#include "game/account/payments/InAppPurchaseInstance.h"

#include "engine/core/Loop.h"
#include "engine/services/Services.h"
#include "game/account/payments/PurchaseProductEventData.h"
#include "game/account/services/RemoteConfigModels.h"
#include "game/account/tracking/AttributionInstance.h"
#include "game/backend/core/APIManager.h"
#include "game/backend/core/Failures.h"
#include "game/backend/core/Refresher.h"
#include "game/backend/models/AccountModels.h"
#include "game/backend/models/ShopModels.h"
#include "game/core/Logger.h"
#include "game/core/events/APIEventManager.h"
#include "game/core/storage/ServerScope.h"
#include "game/session/APIData.h"
#include "game/session/MyInfoViewModel.h"
#include "game/session/ShopViewModel.h"

#include <stdexcept>

using namespace engine;

namespace game {
namespace {

constexpr double longestValidation = 30; // seconds; then the buyer is told to be patient

std::shared_ptr<DataMyInfo> Player() {
    return APIManager::Data().VmMyInfo->MyInfo();
}

/// As the store keeps the present player. Those of different servers may have the same number.
std::string Buyer() {
    return Player() ? serverScope->Key(std::to_string(Player()->id)) : "";
}

/// Purchases without a buyer come from an older version of the game.
bool IsOwn(const StoreProduct& product) {
    return Player() && (product.buyer.empty() || product.buyer == Buyer());
}

/// Has the game server grant what was paid for.
Task<> Grant(StoreProduct product) {
    auto purchase = co_await APIManager::Data().ShopViewModel->PostVerifyIapReceipt(
        product.receipt, InAppPurchaseInstance::GetStoreSource());
    if (!purchase || !purchase->processed) throw std::runtime_error("The server has not granted " + product.id);
}

/// Some orders are paid later, say at a counter. The buyer is told so once; the order stays.
void TellIsPending(PurchaseProductEventData& order, const StoreProduct& product) {
    auto tell = std::exchange(order.errorReasonCallback, nullptr);
    if (tell) tell(&product, PurchaseFailure::AlreadyPending);
}

} // namespace

void InAppPurchaseInstance::OnCreated() {
    SingleInstance::OnCreated();
    if (&Instance() != this) return;
    APIEventManager::Dispatcher().RegisterListener(EventID::PurchaseIapProduct, this,
                                                   &InAppPurchaseInstance::OnPurchaseProduct);
    services->store.onPurchased.Add(this, &InAppPurchaseInstance::ProcessPurchase);
    services->store.onFailed.Add(this, &InAppPurchaseInstance::OnPurchaseFailed);
    onCaughtUp->Add(this, &InAppPurchaseInstance::RestorePurchase);
}

Task<> InAppPurchaseInstance::Initialize(RemoteConfigIapData productIdConfig) {
    registeredProducts = {{ProductKind::Consumable, productIdConfig.consumable},
                          {ProductKind::NonConsumable, productIdConfig.nonconsumable},
                          {ProductKind::Subscription, productIdConfig.subscriptions}};
    co_await InitializeIAP();
}

Task<> InAppPurchaseInstance::InitializeIAP() {
    std::vector<StoreProduct> products;
    for (const IapProductInfo& info : registeredProducts) {
        Logger::Log(fmt::format("add product: {}", fmt::join(info.storeProductIds, ", ")));
        for (const std::string& id : info.storeProductIds) products.push_back({.id = id, .kind = info.productType});
    }
    co_await Reported(services->store.Open(products), [](const std::exception& error) {
        Logger::LogError(fmt::format("Initialize failed: {}", error.what()));
    });
}

bool InAppPurchaseInstance::IsInitialize() {
    return services->store.IsOpen();
}

Task<> InAppPurchaseInstance::OnPurchaseProduct(Order order) {
    if (!IsInitialize()) co_await InitializeIAP();
    Store& store = services->store;
    const std::string& id = order->productId;
    if (!IsInitialize()) {
        Logger::LogError("Controller is null");
        order->errorDescriptionCallback(nullptr, PurchaseFailure::Unknown,
                                        "Service is unavailable for now\nPlease try again later.");
        co_return;
    }
    const StoreProduct* product = store.Find(id);
    if (!product) {
        order->errorReasonCallback(nullptr, PurchaseFailure::ProductUnavailable);
        co_return;
    }
    if (ungranted.contains(id) && !IsOwn(*product)) co_return TellIsPending(*order, *product); // somebody else has paid
    bool isOnlyOrder = processingOrders.try_emplace({id, Buyer()}, order).second;
    if (store.IsDeferred(id)) {
        TellIsPending(*order, *product);
    } else if (ungranted.contains(id)) {
        Start(BackEndValidation(*product)); // has been paid
    } else if (isOnlyOrder) {
        store.Buy(id, Buyer());
    }
}

/// The store reports each purchase until it is confirmed, also those of earlier runs.
void InAppPurchaseInstance::ProcessPurchase(const StoreProduct& product) {
    if (!services->store.IsDeferred(product.id)) {
        Start(BackEndValidation(product));
    } else if (auto order = processingOrders.find({product.id, product.buyer}); order != processingOrders.end()) {
        TellIsPending(*order->second, product);
    }
}

Task<> InAppPurchaseInstance::BackEndValidation(StoreProduct product) {
    bool isBeingAsked = std::exchange(ungranted[product.id], true);
    if (isBeingAsked) co_return;
    // What an earlier run left over is reported before anybody has logged in, and then somebody else may.
    if (!IsOwn(product)) co_await Until([product] { return IsOwn(product); });
    product.buyer = Buyer(); // also of one that has none

    Task<> granting = Grant(product);
    Start(StopWaitingBackendValidate(product, granting));
    try {
        co_await granting;
    } catch (const Cancelled&) {
        throw;
    } catch (const std::exception& error) {
        Logger::LogException(error);
        ungranted[product.id] = false;
        if (Order order = TakeOrder(product)) order->ourErrorCallback(product, error);
        co_return;
    }
    ungranted.erase(product.id);
    services->store.Confirm(product.id);
    if (Order order = TakeOrder(product)) {
        AttributionInstance::SubmitIAPEvent(order->productId, order->price);
        order->successCallback(product);
    } else if (Player()) {
        co_await APIManager::Data().VmMyInfo->FetchMyInfo(); // nobody waits for the goods, but they shall be seen
    }
}

Task<> InAppPurchaseInstance::StopWaitingBackendValidate(StoreProduct product, Task<> granting) {
    co_await Delay(longestValidation, TimeKind::Unscaled);
    if (!granting.IsRunning()) co_return;
    ProcessingIAPTooLong error("Due to high load, it will take some time for us to process your order");
    if (Order order = TakeOrder(product)) order->ourErrorCallback(product, error);
}

void InAppPurchaseInstance::OnPurchaseFailed(const StoreProduct& product, PurchaseFailure reason,
                                             const std::string& message) {
    std::string player = Player() ? std::to_string(Player()->id) : "";
    Logger::LogError(fmt::format("purchase item failed: {} | {} | {}", player, product.id, static_cast<int>(reason)));
    if (Order order = TakeOrder({.id = product.id, .buyer = Buyer()}))
        order->errorDescriptionCallback(&product, reason, message);
}

/// None when its buyer doesn't wait for it.
InAppPurchaseInstance::Order InAppPurchaseInstance::TakeOrder(const StoreProduct& product) {
    auto order = processingOrders.extract({product.id, product.buyer});
    return order ? order.mapped() : nullptr;
}

bool InAppPurchaseInstance::CheckPurchasedNonConsumable(const std::string& productId) {
    if (!IsInitialize()) {
        Logger::LogError("Controller is null");
        return false;
    }
    const StoreProduct* product = services->store.Find(productId);
    return product && product->kind == ProductKind::NonConsumable && !product->receipt.empty();
}

Task<> InAppPurchaseInstance::RestorePurchase() {
    std::vector<Task<>> validations;
    for (const auto& [id, isBeingAsked] : std::map(ungranted)) {
        const StoreProduct* product = services->store.Find(id);
        if (product && IsOwn(*product)) validations.push_back(BackEndValidation(*product));
    }
    for (const Task<>& validation : validations) co_await validation;
}

} // namespace game
