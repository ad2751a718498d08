#pragma once
#include "engine/tween/Tween.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"

#include <optional>
#include <string>

namespace game {

/// How much the player has of something. A changed amount counts up or down to the new one.
class CurrencyButton final : public engine::Component {
public:
    std::string iconCurrency; // none: as `imageCurrencyIcon` is
    engine::Ref<engine::Image> imageCurrencyIcon;
    engine::Ref<engine::Text> textAmount;
    std::string valueFormat = "{0}"; // {1} is the most there can be
    engine::Ref<engine::Button> buttonAdd;
    bool showButtonAdd = true;
    float animationDuration = 0.3f; // seconds
    REFLECT(CurrencyButton, iconCurrency, imageCurrencyIcon, textAmount, valueFormat, buttonAdd, showButtonAdd,
            animationDuration)

    engine::Event<>& onAddClicked() { return buttonAdd->onClick; }

    struct Amount {
        std::optional<int> maxValue = {};
        bool silent = false; // shows it at once
    };
    void SetAmount(int value, Amount options);
    void SetAmount(int value) { SetAmount(value, {}); }
    /// Until the next amount.
    void SetColor(const engine::Color& color) { textAmount->color = color; }

    void OnCreated() override;

private:
    void Show(int value, std::optional<int> maxValue);

    int currentAmount = 0; // as it is shown
    engine::Tween tweenIncreaseAmount;
};

} // namespace game
