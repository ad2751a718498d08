#pragma once
#include "engine/ui/InputField.h"
#include "engine/ui/Text.h"

#include <optional>

namespace game {

/// Where a seat's price is typed, in ETH. What can't be a price leaves the last one in force, which a line below the
/// field always tells.
class SeatPriceInput final : public engine::Component {
public:
    engine::Ref<engine::InputField> input;
    engine::Ref<engine::Text> textPrice;
    std::string lowPriceNotice = "Seat price cannot be lower than 0.0005 ETH";
    REFLECT(SeatPriceInput, input, textPrice, lowPriceNotice)

    void SetPrice(double newPrice);
    /// What stands in the field, however low; none if it is no finite number.
    std::optional<double> Typed() const;

    void OnCreated() override;

private:
    void OnEndEdit(const std::string& text);
    void ShowPrice();

    double price = 0; // the last acceptable one
};

} // namespace game
