#pragma once
#include "engine/core/Task.h"
#include "engine/ui/Button.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Toggle.h"
#include "game/guild/trading/GuildTradeProperties.h"
#include "game/guild/trading/TradedGuildCard.h"

namespace game {

/// Asks how many fractions of a guild to buy or sell, and what they cost together while the player types.
class GuildSellBuyFractionWindow final : public engine::WindowController<GuildSellBuyFractionWindowProperties> {
public:
    engine::Ref<TradedGuildCard> guild;
    engine::Ref<engine::Text> textTitle, textFractionPrice;
    std::string fractionPriceFormat = "{0}";
    engine::Ref<engine::InputField> inputFactionCount;
    engine::Ref<engine::Toggle> toggleCurrentPrice; // off while the toggle for the market price is on
    engine::Ref<engine::SceneObject> priceToggles;  // only for buying
    engine::Ref<engine::Button> buttonConfirm, btnClose;
    REFLECT_DERIVED(GuildSellBuyFractionWindow, WindowScreen, guild, textTitle, textFractionPrice, fractionPriceFormat,
                    inputFactionCount, toggleCurrentPrice, priceToggles, buttonConfirm, btnClose)

    void AddListeners() override;
    void OnPropertiesSet() override;

private:
    void OnAmountChanged(const std::string& text);
    void OnAmountEndEdit(const std::string& text);
    void ShowPrice(double price);

    /// Has the price of this amount in `quote`, or on its way there.
    void AskForQuote(std::int64_t amount);
    engine::Task<> ShowQuote(engine::CancelToken latest);

    void OnConfirm();
    engine::Task<> Order(int amount);
    /// Of the quote that the player accepts; 0 for any price.
    engine::Task<std::int64_t> PriceIndexFor(int amount);

    std::int64_t quotedAmount = 0;
    engine::Task<FractionsPriceData> quote;
    engine::CancelSource quoting;
};

} // namespace game
