#pragma once
#include "engine/core/Task.h"
#include "game/meta/shop/catalogue/AShopSection.h"

// Packs that are sold outside the game, on the maker's marketplace.

namespace game {

class ShopWindow;

/// Whether the player has a maker's account, in an environment where it can hold tokens.
bool HasMakerWallet();
/// Whether the shop leads there.
bool IsMarketplaceOpen();
/// Hands the player over and tells `onReturn` what they bought. A failure is shown.
engine::Task<> VisitMarketplace(MarketplaceCallback onReturn);
/// Shows what the purchase gave and brings the shop up to date.
engine::Task<> OnKovexShopCallback(engine::Ref<ShopWindow> shop, std::optional<KovexMarketplace::BuyResult> result);

} // namespace game
