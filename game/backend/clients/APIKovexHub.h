#pragma once
#include "game/backend/core/API.h"

#include <memory>
#include <string>

namespace game {

struct KovexListingData; // ShopModels.h

/// The client of the maker's hub, which lists what players sell. Asks for nobody in particular.
class APIKovexHub : public API {
public:
    std::string BaseUrl() const override;

    engine::Task<std::shared_ptr<KovexListingData>> GetKovexShopDataBasedListingId(std::string listingId) const;
};

} // namespace game
