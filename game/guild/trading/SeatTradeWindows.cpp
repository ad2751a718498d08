#include "game/guild/trading/SeatTradeWindows.h"

#include "engine/data/TextFormat.h"
#include "game/core/DecimalText.h"
#include "game/sdk/SdkGuildHelper.h"
#include "game/ui/SpecialExtensionUI.h"
#include "game/ui/panels/ToastNew.h"
#include "game/ui/popups/ConfirmPopup.h"

#include <utility>

namespace game {

// Buying

void GuildBuySeatWindow::AddListeners() {
    btnClose->onClick.Add(this, &GuildBuySeatWindow::UI_Close);
    buttonConfirm->onClick.Add(this, &GuildBuySeatWindow::OnClickConfirmBuy);
    buttonQuestion->onClick.Add(this, [this] { kickPoliciesObject->SetActive(true); });
    buttonCloseKickPolicies->onClick.Add(this, [this] { kickPoliciesObject->SetActive(false); });
}

void GuildBuySeatWindow::OnPropertiesSet() {
    const GuildBuySeatWindowProperties& offer = Properties();
    const double price = offer.seatPrice ? offer.seatPrice->price : offer.defaultPrice;
    kickPoliciesObject->SetActive(false);
    guild->SetData({offer.guildName, offer.guildMaster, offer.avatar, offer.rank, offer.level});
    textLevel->text = engine::FormatText(levelFormat, offer.level);
    textMinimumTrophiesDay->SetNumber(offer.trophiesMinimum);
    textSeatPrice->text = engine::FormatText(seatPriceFormat, DecimalText(price));
}

void GuildBuySeatWindow::OnBackKey() {
    kickPoliciesObject->IsActive() ? kickPoliciesObject->SetActive(false) : UI_Close();
}

void GuildBuySeatWindow::OnClickConfirmBuy() {
    const auto buy = std::exchange(Properties().onConfirmAction, {}); // a second tap finds nothing
    UI_Close();
    if (buy) buy();
}

// Selling

void SellSlotGuildWindow::AddListeners() {
    btnClose->onClick.Add(this, &SellSlotGuildWindow::UI_Close);
    buttonConfirm->onClick.Add(this, &SellSlotGuildWindow::OnClickConfirm);
}

void SellSlotGuildWindow::OnPropertiesSet() {
    const SellSlotGuildWindowProperties& seat = Properties();
    textTitle->text = seat.title;
    guild->SetData({seat.guildName, seat.guildLeader, seat.guildAvatar, seat.rank, seat.level});
    inputSlotPrice->SetPrice(seat.guildSlotPrice);
}

void SellSlotGuildWindow::OnClickConfirm() {
    // The typed price counts. Selling at the last acceptable one instead would surprise.
    const std::optional<double> price = inputSlotPrice->Typed();
    if (!price) return ToastNew::Show("Seat price is not valid");
    if (*price < SdkGuildHelper::GetGuildMinimumSlotPrice()) return ToastNew::Show(inputSlotPrice->lowPriceNotice);
    if (Properties().isEditSellingSlot) return Confirm(*price);
    SpecialExtensionUI::ShowConfirm({.message = "Selling Seats is considered quitting the Guild, do you agree?",
                                     .title = "Notice",
                                     .onConfirm = [self = engine::Ref(this), price] { self->Confirm(*price); },
                                     .isShowCancel = true});
}

void SellSlotGuildWindow::Confirm(double price) {
    const auto sell = std::exchange(Properties().onConfirmAction, {}); // a second tap finds nothing
    UI_Close();
    if (sell) sell(price);
}

} // namespace game
