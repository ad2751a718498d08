#include "game/core/extensions/ExtensionCurrency.h"

#include "engine/data/Numbers.h"

#include <algorithm>
#include <cmath>

namespace game {

std::string ExtensionCurrency::FormatWithCommas(const engine::FormatValue& amount) {
    std::string text = amount.Text("");
    int firstDigit = text.starts_with('-') ? 1 : 0;
    auto point = static_cast<int>(std::min(text.find('.'), text.size()));
    for (int at = point - 3; at > firstDigit; at -= 3) text.insert(at, ",");
    return text;
}

double ExtensionCurrency::ParseDecimalNumber(const engine::FormatValue& text) {
    std::string number = text.Text("");
    std::erase_if(number, [](char letter) { return letter == ',' || letter == '$' || letter == ' '; });
    if (number.starts_with('(') && number.ends_with(')')) number = "-" + number.substr(1, number.size() - 2);
    if (number.ends_with('-')) number = "-" + number.substr(0, number.size() - 1);
    double value = engine::ParseNumber<double>(number).value_or(0);
    return std::isfinite(value) ? value : 0;
}

std::string ExtensionCurrency::FormatTokenAuto(std::string_view text, ShortStyle style) {
    constexpr double million = 1000000;
    double amount = ParseDecimalNumber(text);
    double whole = std::trunc(std::abs(amount));
    if (amount >= million) {
        return fmt::format("{}<color=yellow>{}</color>", engine::FormatNumber(whole / million, "N0"),
                           style.space ? " M" : "M");
    }

    std::string shown = (amount < 0 ? "-" : "") + engine::FormatNumber(whole, "N0");
    if (!style.twoDecimals) return shown;
    std::string decimals = engine::FormatNumber(std::abs(amount), "0.#########");
    std::size_t point = std::min(decimals.find('.'), decimals.size());
    return shown + decimals.substr(point, 3); // cut off, never rounded up
}

} // namespace game
