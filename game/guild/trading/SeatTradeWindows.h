#pragma once
#include "engine/ui/Button.h"
#include "game/guild/hub/SeatPriceInput.h"
#include "game/guild/trading/GuildTradeProperties.h"
#include "game/guild/trading/TradedGuildCard.h"

namespace game {

/// Asks whether to buy the seat that a guild offers.
class GuildBuySeatWindow final : public engine::WindowController<GuildBuySeatWindowProperties> {
public:
    engine::Ref<TradedGuildCard> guild;
    engine::Ref<engine::Text> textLevel, textMinimumTrophiesDay, textSeatPrice;
    std::string levelFormat = "Level {0}";
    std::string seatPriceFormat = "${0}";
    engine::Ref<engine::Button> buttonQuestion, buttonCloseKickPolicies, buttonConfirm, btnClose;
    engine::Ref<engine::SceneObject> kickPoliciesObject;
    REFLECT_DERIVED(GuildBuySeatWindow, WindowScreen, guild, textLevel, textMinimumTrophiesDay, textSeatPrice,
                    levelFormat, seatPriceFormat, buttonQuestion, buttonCloseKickPolicies, buttonConfirm, btnClose,
                    kickPoliciesObject)

    void AddListeners() override;
    void OnPropertiesSet() override;
    void OnBackKey() override;

private:
    void OnClickConfirmBuy();
};

/// Asks for the price at which the player's seat is sold.
class SellSlotGuildWindow final : public engine::WindowController<SellSlotGuildWindowProperties> {
public:
    engine::Ref<TradedGuildCard> guild;
    engine::Ref<engine::Text> textTitle;
    engine::Ref<SeatPriceInput> inputSlotPrice;
    engine::Ref<engine::Button> buttonConfirm, btnClose;
    REFLECT_DERIVED(SellSlotGuildWindow, WindowScreen, guild, textTitle, inputSlotPrice, buttonConfirm, btnClose)

    void AddListeners() override;
    void OnPropertiesSet() override;

private:
    void OnClickConfirm();
    void Confirm(double price);
};

} // namespace game
