#pragma once
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"

#include <cstdint>
#include <string>

namespace game {

/// A button that shows what it costs, in red when the player is short. It still takes taps then, so that the screen can
/// lead to the shop.
class PriceButton : public engine::Button {
public:
    engine::Ref<engine::Image> imageCurrency;
    engine::Ref<engine::Text> textPrice;
    REFLECT_DERIVED(PriceButton, Button, imageCurrency, textPrice)

    /// `itemId` is the currency or material that it is paid with.
    void SetPrice(int itemId, std::int64_t price, std::int64_t owned);
    /// A price without a currency's icon: "Free", or what the store asks.
    void SetPrice(std::string price);
};

} // namespace game
