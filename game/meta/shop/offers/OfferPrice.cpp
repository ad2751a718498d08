/*
 * Fills in a price label and its currency icon from one bundle.
 */
#include "game/meta/shop/offers/OfferPrice.h"

#include "engine/core/SceneObject.h"
#include "engine/data/TextFormat.h"
#include "game/backend/models/ShopModels.h"
#include "game/meta/shop/catalogue/AShopItem.h"

namespace game {

void ShowOfferPrice(const ShopBundleDataModel& bundle, engine::Text& price, engine::Image& currency) {
    price.text = engine::FormatText("{0} {1}", UsesStore(bundle) ? "USD" : "", bundle.Price);
    // The price type counts only for bundles paid with a game item; others pass 0.
    ShowCurrencyIcon(currency, bundle.UseGameItem ? bundle.ItemTypePrice : 0);
}

} // namespace game
