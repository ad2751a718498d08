/*
 * Shows an amount as formatted text, at once or through a tween that passes its steps to Show.
 * Show records the number on display, so a count that is cut short goes on from there.
 */
#include "game/ui/widgets/CurrencyButton.h"

#include "engine/core/SceneObject.h"
#include "engine/data/TextFormat.h"

using namespace engine;

namespace game {

void CurrencyButton::OnCreated() {
    if (!iconCurrency.empty()) imageCurrencyIcon->sprite = iconCurrency;
    if (buttonAdd) buttonAdd->GetObject().SetActive(showButtonAdd);
}

void CurrencyButton::SetAmount(int value, Amount options) {
    // Comes first, or a running count would overwrite an amount set silently.
    tweenIncreaseAmount.Kill();
    textAmount->color = Color{};
    if (options.silent) return Show(value, options.maxValue);
    tweenIncreaseAmount = TweenValue(*this, currentAmount, value, animationDuration,
                                     [this, most = options.maxValue](int amount) { Show(amount, most); });
}

void CurrencyButton::Show(int value, std::optional<int> maxValue) {
    currentAmount = value;
    // Without a maximum, {1} is filled from an empty text.
    textAmount->text = FormatText(valueFormat, value, maxValue ? FormatValue(*maxValue) : FormatValue(""));
}

} // namespace game
