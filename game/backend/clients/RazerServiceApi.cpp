#include "game/backend/clients/RazerServiceApi.h"

#include "game/backend/clients/APIGame.h"
#include "game/backend/models/ShopModels.h"

namespace game {

std::string RazerServiceApi::BaseUrl() const {
    return API::APIGame->BaseUrl();
}

std::string RazerServiceApi::Authorization() const {
    return API::APIGame->Authorization();
}

engine::Task<RazerBuyModel> RazerServiceApi::Buy(std::string bundle_id) const {
    return RequestRequired<RazerBuyModel>(
        {.path = "v1/shop/buy-razer", .selectToken = "data", .data = CreatePostBodyData({{"bundle_id", bundle_id}})});
}

engine::Task<RazerVerifyModel> RazerServiceApi::Verify(std::string referenceId) const {
    return Request<RazerVerifyModel>(
        {.path = Path("v1/shop/verify-razer-receipt?referenceId={0}", referenceId), .selectToken = "data"});
}

} // namespace game
