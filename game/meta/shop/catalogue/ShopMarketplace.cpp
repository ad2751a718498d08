/*
 * Sends the player to the marketplace and deals with what they bring back. VisitMarketplace waits
 * for the result and hands it to its caller's callback. OnKovexShopCallback reports the purchase
 * for attribution, fetches the goods behind its token URI, shows them, and then refreshes the shop
 * and the balances. Whether the marketplace is open at all depends on the player's account, the
 * environment and the remote config.
 */
#include "game/meta/shop/catalogue/ShopMarketplace.h"

#include "engine/core/Log.h"
#include "engine/data/Letters.h"
#include "game/account/services/RemoteConfigService.h"
#include "game/account/tracking/AttributionInstance.h"
#include "game/backend/clients/APIKovexHub.h"
#include "game/backend/core/APIManager.h"
#include "game/backend/core/Failures.h"
#include "game/backend/models/AccountModels.h"
#include "game/core/GameItemIDHelper.h"
#include "game/core/events/AttributionEventData.h"
#include "game/meta/shop/catalogue/ShopPurchases.h"
#include "game/meta/shop/catalogue/ShopWindow.h"
#include "game/meta/shop/rewards/RewardCollectedPopup.h"
#include "game/sdk/SdkGuildHelper.h"
#include "game/session/APIData.h"
#include "game/session/MyInfoViewModel.h"
#include "game/ui/SpecialExtensionUI.h"

using namespace engine;

namespace game {

bool HasMakerWallet() {
    const auto info = APIManager::Data().VmMyInfo->MyInfo();
    // Player info that hasn't arrived counts as no wallet, just like an empty id.
    return info && !info->kovex_id.empty() && APIManager::Config().Environment != VersionEnvironment::Env::AlphaTest;
}

bool IsMarketplaceOpen() {
    if (!HasMakerWallet()) return false;
    const auto link = RemoteConfigService::Get<RemoteConfigKovexShopLinkModel>();
    return link && link->GetActive(APIManager::Config().Environment);
}

Task<> VisitMarketplace(MarketplaceCallback onReturn) {
    // A player who comes back without a link leaves the visit waiting. It must not answer to the next purchase too.
    static const PerApp<CancelSource> visiting;
    const auto result = co_await Shown(SdkGuildHelper::OpenKovexShop(visiting->Restart()));
    // Two levels of optional meet here. A failure leaves the outer one empty and nothing is
    // called; a return without a purchase calls onReturn with an empty inner one.
    if (result && onReturn) onReturn(*result);
}

static Task<> CheckAndSendOnChainItemEvent(std::string listingId) {
    constexpr double unitsPerToken = 1e18;
    const auto listing = co_await API::APIKovexHub->GetKovexShopDataBasedListingId(listingId);
    // The product name is made from attributes[1], so a listing with fewer than two attributes
    // can't be reported.
    if (!listing || listing->item.metadata.attributes.size() < 2) co_return;
    const KovexListingMetaData& metadata = listing->item.metadata;
    // An amount of 2.5e18 becomes a price of 2.5.
    const double price = listing->amount / unitsPerToken;
    const std::string productName = "on_chain_" + metadata.attributes[1].value + "_diamonds";
    Log::Info("Listing ID: {}, productName: {}, price: {}", listingId, productName, price);
    AttributionInstance::SubmitIAPEvent(productName, static_cast<float>(price), metadata.name);
}

static Task<std::shared_ptr<KovexShopData>> FetchMarketplaceGoods(std::string tokenUri) {
    // Lives as long as this coroutine, so it covers the fetch and has ended before the goods are
    // presented.
    ApiLoading loading;
    co_return co_await APIManager::Data().RequestKovexShopTokenUri(tokenUri);
}

static void PresentGoods(const KovexShopData& goods) {
    RewardCollectedPopupProperties rewards;
    for (const KovexShopItemData& item : goods.datas) {
        rewards.items.emplace_back(GameItemIDHelper::ConvertFromString(item.item_id), item.amount);
    }
    RewardCollectedPopup::Open(std::move(rewards));
    // Spaces in the name become underscores: "Gem Pack" is reported as "Gem_Pack".
    PostAttributionEvent(
        {.eventName = AttributionInstance::GetInAppPurchaseEventId(ReplaceAll(goods.name, " ", "_")), .value = 1});
}

Task<> OnKovexShopCallback(Ref<ShopWindow> shop, std::optional<KovexMarketplace::BuyResult> result) {
    if (!result) co_return;
    // Started without waiting and with its failures swallowed, so that a slow or failed report
    // never holds back the goods.
    Start(Reported(CheckAndSendOnChainItemEvent(result->listingId), [](const std::exception&) {}));
    Log::Info("kovex shop callback, {}", result->tokenUri);
    // A failed fetch becomes a null pointer here. Only the presentation is skipped then; the
    // refreshes below still run.
    const auto goods = (co_await Shown(FetchMarketplaceGoods(PercentDecode(result->tokenUri)))).value_or(nullptr);
    if (goods && !goods->datas.empty()) PresentGoods(*goods);
    co_await RefreshWindowData(shop);
    // The window can be closed during the waits above, so it is tested again before use.
    if (shop) shop->Reload();
    co_await RefreshBalances();
}

} // namespace game
