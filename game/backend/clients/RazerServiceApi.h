#pragma once
#include "game/backend/core/API.h"

#include <string>

namespace game {

struct RazerBuyModel;    // ShopModels.h
struct RazerVerifyModel; // ShopModels.h

/// The game server's requests for bundles that are paid on a payment page.
class RazerServiceApi : public API {
public:
    std::string BaseUrl() const override;
    std::string Authorization() const override;

    engine::Task<RazerBuyModel> Buy(std::string bundle_id) const;
    engine::Task<RazerVerifyModel> Verify(std::string referenceId) const;
};

} // namespace game
