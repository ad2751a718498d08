#include "game/backend/clients/APIGame.h"
#include "game/backend/core/APIManager.h"
#include "game/backend/models/ShopModels.h"

namespace game {

using engine::CancelToken;
using engine::Task;

using Purchase = std::shared_ptr<ShopPurchaseDataModel>;

Task<std::shared_ptr<ShopListDataModel>> APIGame::GetShopList(CancelToken cancel) const {
    return Request<std::shared_ptr<ShopListDataModel>>(
        {.path = "v1/shop/all", .selectToken = "data", .cancel = cancel});
}

Task<std::shared_ptr<ShopBundleDataModel>> APIGame::GetShopInfo(std::string id, CancelToken cancel) const {
    return Request<std::shared_ptr<ShopBundleDataModel>>(
        {.path = Path("v1/shop/pack-info?id={0}", id), .selectToken = "data", .cancel = cancel});
}

Task<Purchase> APIGame::PurchaseNonIap(std::string bundleId, CancelToken cancel) const {
    return Request<Purchase>({.path = "v1/shop/buy",
                              .selectToken = "data",
                              .data = CreatePostBodyData({{"bundle_id", bundleId}}),
                              .cancel = cancel});
}

Task<Purchase> APIGame::BuyTest(std::string bundleId, CancelToken cancel) const {
    const std::string& developerCode = APIManager::Config().game.developerCode;
    return Request<Purchase>(
        {.path = "v1/shop/buy-test",
         .selectToken = "data",
         .data = CreatePostBodyData({{"bundle_id", bundleId}, {"api_key", developerCode}, {"source", "IAP_GG"}}),
         .cancel = cancel});
}

Task<Purchase> APIGame::VerifyIAP(std::string receipt, std::string source, CancelToken cancel) const {
    return Request<Purchase>({.path = "v1/shop/verify-iap-receipt",
                              .selectToken = "data",
                              .data = CreatePostBodyData({{"receipt", receipt}, {"source", source}}),
                              .cancel = cancel});
}

Task<std::vector<MysticalShopData>> APIGame::GetMysticalShop() const {
    return Request<std::vector<MysticalShopData>>({.path = "v1/shop/all-mystical", .selectToken = "data"});
}

Task<std::vector<LunarEventData>> APIGame::GetLunarEventData() const {
    return Request<std::vector<LunarEventData>>({.path = "v1/shop/all-valentine-lunar", .selectToken = "data"});
}

Task<bool> APIGame::BuyMysticalItem(std::string eventId, std::string mysticalItemID) const {
    return Request<bool>({.path = "v1/shop/buy-mystical",
                          .selectToken = "data.processed",
                          .data = CreatePostBodyData({{"mystical_id", mysticalItemID}, {"event_id", eventId}})});
}

Task<bool> APIGame::BuyLunarEventItem(std::string eventId, std::string itemID) const {
    return Request<bool>({.path = "v1/shop/buy-valentine-lunar",
                          .selectToken = "data.processed",
                          .data = CreatePostBodyData({{"item_id", itemID}, {"event_id", eventId}})});
}

Task<std::shared_ptr<KovexShopData>> APIGame::RequestKovexShopTokenUri(std::string uri) const {
    return RequestRaw<std::shared_ptr<KovexShopData>>({.path = uri});
}

} // namespace game
