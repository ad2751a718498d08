/*
 * Keeps a section's cells in a pool: filling it again reuses the cells in order, makes new ones
 * only when the pool runs out, and switches off those left over.
 */
#include "game/meta/shop/catalogue/AShopSection.h"

#include "engine/assets/Instantiate.h"

namespace game {

void AShopSection::Fill(AShopItem& cell, ShopBundle bundle, const ShopSectionContent& content) const {
    cell.GetObject().SetActive(true);
    cell.SetData(std::move(bundle), content.getLocalItemPrice, content.isItemPurchased);
    cell.onSelect = onItemSelect;
}

std::size_t AShopSection::FillPool(const std::vector<ShopBundle>& bundles, const ShopSectionContent& content,
                                   engine::SceneObject& holder) {
    std::size_t shown = 0;
    for (const ShopBundle& bundle : bundles) {
        const AShopItem* prefab = content.getItemPrefab(*bundle);
        // A bundle without a view takes no cell, so the count returned can be lower than the
        // number of bundles.
        if (!prefab) continue;
        if (shown == shopItems.size()) shopItems.emplace_back(&engine::Instantiate(*prefab, &holder));
        Fill(*shopItems[shown++], bundle, content);
    }
    // With five cells made and three shown, cells 3 and 4 are hidden and lose their handler, but
    // stay for the next fill.
    for (std::size_t spare = shown; spare < shopItems.size(); ++spare) {
        shopItems[spare]->GetObject().SetActive(false);
        shopItems[spare]->onSelect = nullptr;
    }
    return shown;
}

void AShopSection::DestroyCells() {
    for (const auto& cell : shopItems) Destroy(&cell->GetObject());
    shopItems.clear();
}

} // namespace game
