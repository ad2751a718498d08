#pragma once
#include "engine/core/Component.h"
#include "engine/data/Reflect.h"
#include "engine/ui/Text.h"

#include <cstdint>
#include <functional>
#include <glm/vec2.hpp>
#include <memory>
#include <string>

namespace game {

struct ShopBundleDataModel;

/// Bundles are shared with the catalogue that they came in. A later fetch brings others and leaves them as they are.
using ShopBundle = std::shared_ptr<ShopBundleDataModel>;

/// How a bundle is paid.
enum class BundleKind : std::uint8_t { Ad, GameCurrency, Razer, Store };
BundleKind KindOf(const ShopBundleDataModel& bundle);
bool HasRazerId(const ShopBundleDataModel& bundle);
/// Whether it costs real money, in the store or on a payment page.
bool UsesStore(const ShopBundleDataModel& bundle);

/// A cell that shows one bundle and reports taps. It never buys.
class AShopItem : public engine::Component {
public:
    using Select = std::function<void(AShopItem& cell, ShopBundle bundle)>;
    using Present = std::function<void(ShopBundle bundle, std::function<void()> done)>;
    using CurrencyText = std::function<std::string(const ShopBundleDataModel&)>;
    using PurchasedTest = std::function<bool(const ShopBundleDataModel&)>;

    std::string textPriceFormat = "{0} {1}";  // the price, then the currency
    engine::Ref<engine::Text> textBundleName; // in layouts that name their bundle
    REFLECT(AShopItem, textPriceFormat, textBundleName)

    Select onSelect;
    /// Set by a cell that shows what was bought in place of the reward popup. It may outlive the cell.
    Present onPurchaseSuccess;
    std::string ShopItemId;
    ShopBundle ShopItemData;

    virtual void SetData(ShopBundle bundle, const CurrencyText& getLocalItemPrice,
                         const PurchasedTest& isPurchased) = 0;
    glm::vec2 GetSize() const;

protected:
    void Keep(ShopBundle bundle);
    /// Reports a tap on the bundle that it shows.
    void OnItemClicked();
    /// "4.99 USD"
    std::string PriceText(float price, const std::string& currency) const;
};

} // namespace game
