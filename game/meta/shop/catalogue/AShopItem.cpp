/*
 * Sorts shop bundles by how they are paid and holds what the shop's cells share: keeping a bundle,
 * reporting a tap on it and writing its price.
 */
#include "game/meta/shop/catalogue/AShopItem.h"

#include "engine/data/Letters.h"
#include "engine/data/TextFormat.h"
#include "engine/ui/UiRect.h"
#include "game/backend/models/ShopModels.h"

namespace game {

BundleKind KindOf(const ShopBundleDataModel& bundle) {
    // The first match wins. An ad bundle must also cost 0; one with a price goes on to the tests
    // below.
    if (bundle.Price == 0 && bundle.UseAd) return BundleKind::Ad;
    if (bundle.UseGameItem) return BundleKind::GameCurrency;
    return HasRazerId(bundle) ? BundleKind::Razer : BundleKind::Store;
}

bool HasRazerId(const ShopBundleDataModel& bundle) {
    // Case doesn't matter: "Razer_10" and "razer_10" both match.
    return engine::ToLower(bundle.Id).starts_with("razer");
}

bool UsesStore(const ShopBundleDataModel& bundle) {
    return !bundle.UseGameItem && !bundle.UseAd;
}

glm::vec2 AShopItem::GetSize() const {
    return GetComponent<engine::UiRect>()->Size();
}

void AShopItem::Keep(ShopBundle bundle) {
    // The id and name are read before the move below empties `bundle`, which must not be null.
    ShopItemId = bundle->Id;
    if (textBundleName) textBundleName->text = bundle->Name;
    ShopItemData = std::move(bundle);
}

void AShopItem::OnItemClicked() {
    // A tap does nothing until the cell has both a listener and a bundle.
    if (onSelect && ShopItemData) onSelect(*this, ShopItemData);
}

std::string AShopItem::PriceText(float price, const std::string& currency) const {
    return engine::FormatText(textPriceFormat, price, currency);
}

} // namespace game
