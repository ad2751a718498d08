/*
 * Lets fmt round to the wanted significant digits in scientific form, then places the decimal
 * point by hand.
 */
#include "game/core/DecimalText.h"

#include <cmath>
#include <fmt/format.h>

namespace game {

static std::string WithSignificantDigits(double value, int count) {
    if (value == 0) return "0";
    if (!std::isfinite(value)) return fmt::format("{}", value);
    const std::string scientific = fmt::format("{:.{}e}", std::abs(value), count - 1); // "2.900e+01"
    const std::size_t mark = scientific.find('e');
    const int wholeDigits = std::stoi(scientific.substr(mark + 1)) + 1;
    // "2.900e+01" gives the digits "2900", trimmed to "29" below, with two whole digits.
    std::string digits = scientific[0] + scientific.substr(2, mark - 2);
    digits.erase(digits.find_last_not_of('0') + 1);

    // 1e-7 has -6 whole digits, so six zeros follow "0." before the 1. For 1500, "15" is padded to
    // four digits.
    if (wholeDigits <= 0) {
        digits.insert(0, "0." + std::string(-wholeDigits, '0'));
    } else if (wholeDigits < std::ssize(digits)) {
        digits.insert(wholeDigits, ".");
    } else {
        digits.resize(wholeDigits, '0');
    }
    return value < 0 ? "-" + digits : digits;
}

std::string DecimalText(double value) {
    return WithSignificantDigits(value, 15);
}

std::string DecimalText(float value) {
    return WithSignificantDigits(value, 7);
}

} // namespace game
