#pragma once
#include "engine/core/Task.h"

#include <cstdint>
#include <optional>
#include <string>

namespace game {

/// The maker's marketplace, a page of the wallet app.
class KovexMarketplace {
public:
    struct Wanted {
        std::string collection_slug;
        std::int64_t chain_id = 0;
        std::string nft_address = {};
        std::int64_t token_id = -1; // negative: any
    };
    struct BuyResult {
        std::string listingId;
        std::string tokenUri;
    };

    /// Lets the player buy there. None when the app says nothing of a purchase.
    static engine::Task<std::optional<BuyResult>> Buy(Wanted wanted, engine::CancelToken cancel = {});
};

} // namespace game
