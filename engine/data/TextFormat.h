#pragma once
#include "engine/data/DateTime.h"
#include <concepts>
#include <cstdint>
#include <initializer_list>
#include <string>
#include <string_view>
#include <variant>

namespace engine {

// Texts for players and peers from patterns that stand in the game's data. The same on every device: a point before
// decimals, commas between thousands, English names.

/// What fills a place of a pattern.
class FormatValue {
public:
    FormatValue(std::same_as<bool> auto value) : value(std::string_view(value ? "True" : "False")) {}
    template <std::integral N>
        requires(!std::same_as<N, bool>)
    FormatValue(N number) : value(static_cast<std::int64_t>(number)) {}
    FormatValue(float number) : value(number) {}
    FormatValue(double number) : value(number) {}
    FormatValue(DateTime time) : value(time) {}
    FormatValue(std::string_view text) : value(text) {}
    FormatValue(const std::string& text) : value(std::string_view(text)) {}
    FormatValue(const char* text) : value(std::string_view(text)) {}

    std::string Text(std::string_view pattern) const;

private:
    std::variant<std::int64_t, float, double, DateTime, std::string_view> value;
};

/// Fills the places {0}, {1}, ... of a pattern. Behind a colon stands how: {0:D2}, {1:0.00}, {2:HH:mm}.
/// {{ and }} are braces. A place without a value stays as it is, so that the fault shows without breaking the screen.
///
///     FormatText("Lv. {0} in {1:D2}:{2:D2}", level, minutes, seconds)
std::string FormatText(std::string_view pattern, std::initializer_list<FormatValue> values);
template <class... V>
std::string FormatText(std::string_view pattern, const V&... values) {
    return FormatText(pattern, {FormatValue(values)...});
}

/// Writes a number by a pattern. Halves round away from zero, as people do it.
///     ""          as short as possible      1.5     "D3"  at least 3 digits            007
///     "F2"        2 decimals                1.50    "N0"  thousands parted by commas   12,500
///     "P1"        percent                   12.5 %  "X2"  hexadecimal                  0F
///     "0.0#"      1 or 2 decimals           1.5     "#,##0", "00", "0%", other letters stay
std::string FormatNumber(double number, std::string_view pattern);
std::string FormatNumber(float number, std::string_view pattern);
std::string FormatNumber(std::int64_t number, std::string_view pattern);

/// Writes a date by a pattern of d, M, y, H, h, m, s, f and tt, repeated for more digits or longer names:
/// "dd/MM/yyyy HH:mm". Letters in quotes or behind a backslash stay.
std::string FormatDate(DateTime time, std::string_view pattern);

/// The same for a length of time: d whole days, h hours of the rest. "hh\\:mm\\:ss"
std::string FormatDuration(std::chrono::microseconds length, std::string_view pattern);

} // namespace engine
