#pragma once
#include "engine/data/TextFormat.h"

#include <string>
#include <string_view>

namespace game {

/// Amounts as players read them.
class ExtensionCurrency {
public:
    /// With commas between thousands: 12,500.
    static std::string FormatWithCommas(const engine::FormatValue& amount);
    /// Reads what people write for a number, such as "$1,250.50"; 0 for anything else.
    static double ParseDecimalNumber(const engine::FormatValue& text);

    struct ShortStyle {
        bool twoDecimals = false; // of amounts below a million
        bool space = true;        // before the M
    };
    /// Millions get a yellow M: "23 M".
    static std::string FormatTokenAuto(std::string_view text, ShortStyle style);
    static std::string FormatTokenAuto(std::string_view text) { return FormatTokenAuto(text, ShortStyle()); }
};

} // namespace game
