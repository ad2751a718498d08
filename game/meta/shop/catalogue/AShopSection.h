#pragma once
#include "game/meta/shop/catalogue/AShopItem.h"
#include "game/sdk/KovexMarketplace.h"

#include <optional>
#include <vector>

namespace game {

enum class LayoutType : std::int32_t { grid, horizontal, special };
REFLECT_ENUM(LayoutType, grid, horizontal, special)

/// Hears what the player has bought on the marketplace; nothing when they came back without a purchase.
using MarketplaceCallback = std::function<void(const std::optional<KovexMarketplace::BuyResult>&)>;

/// What a section of the shop is built from.
struct ShopSectionContent {
    std::int32_t id = 0;
    std::string name;
    LayoutType layoutType = LayoutType::horizontal;
    std::vector<ShopBundle> bundles;
    AShopItem::CurrencyText getLocalItemPrice;
    AShopItem::PurchasedTest isItemPurchased;
    std::function<const AShopItem*(const ShopBundleDataModel&)> getItemPrefab; // none for an unknown layout
};

/// One stretch of the shop's strip, with the cells of its bundles. Every rebuild of the shop replaces it.
class AShopSection : public engine::Component {
public:
    std::int32_t SectionId = 0;
    AShopItem::Select onItemSelect;
    MarketplaceCallback onKovexShopCallback;
    bool IsInitComplete = false; // its cells are made and its width is final

    virtual void SetData(const ShopSectionContent& content) = 0;

protected:
    void Fill(AShopItem& cell, ShopBundle bundle, const ShopSectionContent& content) const;
    /// Shows a cell for each bundle that has a view, reusing those made before, and returns how many there are.
    std::size_t FillPool(const std::vector<ShopBundle>& bundles, const ShopSectionContent& content,
                         engine::SceneObject& holder);
    void DestroyCells();

    std::vector<engine::Ref<AShopItem>> shopItems;
};

} // namespace game
