/*
 * Keeps a seat price beside an input field. While the player types, the line below echoes the raw
 * text; once editing ends it returns to the formatted price in force. An edit replaces that price
 * only with a finite number at or above the guild minimum, while SetPrice takes its value
 * unchecked.
 */
#include "game/guild/hub/SeatPriceInput.h"

#include "engine/data/Numbers.h"
#include "game/core/extensions/ExtensionString.h"
#include "game/sdk/SdkGuildHelper.h"
#include "game/ui/panels/ToastNew.h"

#include <cmath>

namespace game {

void SeatPriceInput::OnCreated() {
    input->onValueChanged.Add(this, [this](const std::string& text) { textPrice->text = text + " ETH"; });
    input->onEndEdit.Add(this, &SeatPriceInput::OnEndEdit);
}

void SeatPriceInput::SetPrice(double newPrice) {
    price = newPrice;
    input->SetTextSilently(SdkGuildHelper::GetPriceString(price, 9));
    ShowPrice();
}

std::optional<double> SeatPriceInput::Typed() const {
    const std::optional<double> typed = engine::ParseNumber<double>(input->GetText());
    // NaN would slip past the minimum check in OnEndEdit, as comparing it gives false, so it is
    // dropped here along with infinity.
    return typed && std::isfinite(*typed) ? typed : std::nullopt;
}

void SeatPriceInput::OnEndEdit(const std::string& text) {
    const std::optional<double> typed = Typed();
    if (ExtensionString::Trim(text).empty()) {
        ToastNew::Show("This input cannot be empty");
    } else if (typed && *typed < SdkGuildHelper::GetGuildMinimumSlotPrice()) {
        ToastNew::Show(lowPriceNotice);
    } else if (typed) {
        price = *typed;
    }
    // Needed after a rejected edit too, to replace the echoed text with the kept price.
    ShowPrice();
}

void SeatPriceInput::ShowPrice() {
    textPrice->text = SdkGuildHelper::FormatSeatPrice(price);
}

} // namespace game
