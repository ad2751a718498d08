#include "game/backend/clients/APIKovexHub.h"

#include "game/backend/core/APIManager.h"
#include "game/backend/models/ShopModels.h"

namespace game {

std::string APIKovexHub::BaseUrl() const {
    const ConfigAPI& config = APIManager::Config();
    return config.kovexHub.GetFinalUrl(config.Environment);
}

engine::Task<std::shared_ptr<KovexListingData>>
APIKovexHub::GetKovexShopDataBasedListingId(std::string listingId) const {
    return Request<std::shared_ptr<KovexListingData>>({.path = Path("v1/marketplace/listing/{0}", listingId)});
}

} // namespace game
