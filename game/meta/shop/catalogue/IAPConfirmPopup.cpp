/*
 * Puts a question with its price before the player and runs the action given to SetData once they
 * confirm.
 */
#include "game/meta/shop/catalogue/IAPConfirmPopup.h"

#include "game/core/extensions/ExtensionCurrency.h"
#include "game/meta/shop/cells/ShopPictures.h"

namespace game {

void IAPConfirmPopup::OnCreated() {
    ButtonConfirm->onClick.Add(this, [this] {
        // The action is taken out before it runs, so a second tap finds nothing, and an action
        // that calls SetData again keeps the new one.
        if (const auto action = std::exchange(onConfirm, nullptr)) action();
    });
}

void IAPConfirmPopup::SetData(const std::string& message, const std::string& title, float price, int priceItemId,
                              std::function<void()> action) {
    TextTitle->text = title;
    TextContent->text = message;
    TextPrice->text = ExtensionCurrency::FormatWithCommas(price);
    ShowCurrencyIcon(*ImagePriceType, priceItemId);
    onConfirm = std::move(action);
}

} // namespace game
