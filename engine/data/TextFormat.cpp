/*
 * Turns numbers, dates, lengths of time and whole messages into text by patterns. A number becomes
 * a string of decimal digits and its pattern a style; moving the point, rounding, padding and
 * grouping then work on the digits alone, so no binary error creeps in after the conversion. Dates
 * and lengths share one walk over the pattern, which hands each run of equal letters to a
 * callback. Messages cut out their places in braces and send each value down the number or date
 * path by the type it holds.
 */
#include "engine/data/TextFormat.h"
#include "engine/data/Numbers.h"
#include <algorithm>
#include <array>
#include <charconv>
#include <cmath>
#include <fmt/format.h>

namespace engine {

namespace {

/// How many digits a number shows, and what stands around them.
struct NumberStyle {
    // With 0 here a number below one shows no whole part: 0.5 under "#.0" is ".5".
    int minWhole = 1;
    int minDecimals = 0;
    int maxDecimals = 0;
    bool grouped = false;
    bool percent = false;
    std::string before;
    std::string behind;
};

/// A number as decimal digits without a sign.
struct Decimal {
    // Empty for numbers below one, so that minWhole alone decides whether a 0 stands before the
    // point.
    std::string whole; // no leading zeros
    std::string fraction;
    bool isNegative;
};

template <class T>
Decimal ToDecimal(T number) {
    char buffer[400]; // the longest double has 309 digits before the point, the smallest 324 behind it
    char* end = nullptr;
    if constexpr (std::is_floating_point_v<T>) {
        end = std::to_chars(buffer, buffer + sizeof(buffer), number, std::chars_format::fixed).ptr;
    } else {
        end = std::to_chars(buffer, buffer + sizeof(buffer), number).ptr;
    }
    std::string_view digits(buffer, end);
    bool isNegative = digits.starts_with('-');
    if (isNegative) digits.remove_prefix(1);
    // Without a point both cuts are clamped to the end, which leaves the fraction empty.
    std::size_t point = std::min(digits.find('.'), digits.size());
    std::string_view fraction = digits.substr(std::min(point + 1, digits.size()));
    std::string_view whole = digits.substr(0, point);
    return {std::string(whole == "0" ? "" : whole), std::string(fraction), isNegative};
}

// Multiplies by a power of ten without arithmetic. With 2 places 0.125 goes from "" and "125" to
// "12" and "5"; a short fraction gets zeros first, so 1.5 becomes 150. Zeros that land in front
// are dropped again.
void MovePoint(Decimal& number, int places) {
    number.fraction.resize(std::max<std::size_t>(number.fraction.size(), places), '0');
    number.whole += number.fraction.substr(0, places);
    number.fraction.erase(0, places);
    number.whole.erase(0, number.whole.find_first_not_of('0'));
}

// Looks only at the first digit cut off; as the sign is kept apart, halves go away from zero. A 9
// turns to 0 and carries on, from the fraction into the whole part: 9.995 at 2 decimals becomes
// 10.00.
void Round(Decimal& number, std::size_t decimals) {
    if (number.fraction.size() <= decimals) return;
    bool up = number.fraction[decimals] >= '5';
    number.fraction.resize(decimals);
    if (!up) return;
    for (std::string* digits : {&number.fraction, &number.whole}) {
        for (auto digit = digits->rbegin(); digit != digits->rend(); ++digit) {
            if (*digit != '9') {
                ++*digit;
                return;
            }
            *digit = '0';
        }
    }
    // Reached when each kept digit was a 9 or none was left: without decimals 99.9 becomes 100 and
    // 0.5 becomes 1.
    number.whole.insert(0, "1");
}

std::string Write(Decimal number, const NumberStyle& style) {
    // The point moves before rounding, so that the decimals are counted in the number shown:
    // 0.12345 as P1 gives 12.3 %.
    if (style.percent) MovePoint(number, 2);
    Round(number, style.maxDecimals);
    // If only zeros are left, npos + 1 wraps to 0. Zeros at the end go, but not below minDecimals:
    // 1.50 under "0.0#" becomes 1.5.
    std::size_t lastDigit = number.fraction.find_last_not_of('0') + 1;
    number.fraction.resize(std::max<std::size_t>(lastDigit, style.minDecimals), '0');
    int missing = style.minWhole - static_cast<int>(number.whole.size());
    if (missing > 0) number.whole.insert(0, missing, '0');
    if (style.grouped) {
        // Works from the right, so a new comma does not shift the places still to come: 1234567
        // gets one at 4, then one at 1.
        for (int at = static_cast<int>(number.whole.size()) - 3; at > 0; at -= 3) number.whole.insert(at, ",");
    }

    // A negative number that rounds to zero loses its minus: -0.004 as F2 is 0.00. Commas are
    // skipped because padded zeros may be grouped too.
    bool isZero = (number.whole + number.fraction).find_first_not_of("0,") == std::string::npos;
    std::string text = number.isNegative && !isZero ? "-" : "";
    text += style.before + number.whole;
    if (!number.fraction.empty()) text += '.' + number.fraction;
    return text + style.behind;
}

/// A letter with an optional count of digits: F2, N0.
std::optional<NumberStyle> StandardStyle(std::string_view pattern) {
    constexpr int usualDecimals = 2;
    // Needs a pattern that is not empty; FormatAnyNumber has returned before that case gets here.
    char letter = static_cast<char>(std::toupper(static_cast<unsigned char>(pattern[0])));
    int digits = -1;
    if (pattern.size() > 1) {
        digits = ParseNumber<int>(pattern.substr(1)).value_or(-1);
        // With anything but 0 to 99 behind the letter, the caller reads the pattern as a custom
        // one.
        if (digits < 0 || digits > 99) return std::nullopt;
    }
    int decimals = digits < 0 ? usualDecimals : digits;
    switch (letter) {
    // No decimals are kept, so a fraction is rounded: 6.5 as D3 gives 007.
    case 'D': return NumberStyle{.minWhole = std::max(digits, 1)};
    case 'F': return NumberStyle{.minDecimals = decimals, .maxDecimals = decimals};
    case 'N': return NumberStyle{.minDecimals = decimals, .maxDecimals = decimals, .grouped = true};
    case 'P': return NumberStyle{.minDecimals = decimals, .maxDecimals = decimals, .percent = true, .behind = " %"};
    default: return std::nullopt;
    }
}

/// Digits shown one by one: 0 always, # only when there is one.
NumberStyle CustomStyle(std::string_view pattern) {
    NumberStyle style{.minWhole = 0};
    bool digitsSeen = false;
    bool behindPoint = false;
    for (char letter : pattern) {
        if (letter == '0' || letter == '#') {
            digitsSeen = true;
            if (behindPoint) style.maxDecimals++;
            // A 0 also fixes the # places before it: "0.#0" shows two decimals even for 1.
            if (letter == '0' && behindPoint) style.minDecimals = style.maxDecimals;
            if (letter == '0' && !behindPoint) style.minWhole++;
        } else if (letter == '.' && !behindPoint) {
            behindPoint = true;
        } else if (letter == ',' && digitsSeen && !behindPoint) {
            style.grouped = true;
        } else {
            // The percent sign scales the number and still stays in the text like other letters.
            // Text after the first digit place goes behind the whole number.
            if (letter == '%') style.percent = true;
            (digitsSeen ? style.behind : style.before) += letter;
        }
    }
    return style;
}

template <class T>
std::string FormatAnyNumber(T number, std::string_view pattern) {
    if constexpr (std::is_floating_point_v<T>) {
        // Has to come first, as these values have no digits for ToDecimal; their pattern is
        // ignored.
        if (!std::isfinite(number)) return std::isnan(number) ? "NaN" : number > 0 ? "Infinity" : "-Infinity";
    }
    bool general = pattern.empty() || pattern == "G" || pattern == "g" || pattern == "R";
    if (general) return fmt::format("{}", number);
    if (pattern[0] == 'X' || pattern[0] == 'x') {
        int digits = ParseNumber<int>(pattern.substr(1)).value_or(1);
        // Fractions are cut off, and negative numbers show as 64-bit two's complement: -1 as X
        // gives sixteen F.
        auto code = static_cast<std::uint64_t>(static_cast<std::int64_t>(number));
        return pattern[0] == 'X' ? fmt::format("{:0{}X}", code, digits) : fmt::format("{:0{}x}", code, digits);
    }
    std::optional<NumberStyle> style = StandardStyle(pattern);
    return Write(ToDecimal(number), style ? *style : CustomStyle(pattern));
}

} // namespace

std::string FormatNumber(double number, std::string_view pattern) {
    return FormatAnyNumber(number, pattern);
}

// Not passed on as a double, which would bring out digits the float never showed: 0.1f would
// become 0.10000000149011612.
std::string FormatNumber(float number, std::string_view pattern) {
    return FormatAnyNumber(number, pattern);
}

// Stays an integer all the way, since a double cannot hold each whole number above 2^53.
std::string FormatNumber(std::int64_t number, std::string_view pattern) {
    return FormatAnyNumber(number, pattern);
}

// Dates

namespace {

constexpr std::array<std::string_view, 12> monthNames{"January",   "February", "March",    "April",
                                                      "May",       "June",     "July",     "August",
                                                      "September", "October",  "November", "December"};
constexpr std::array<std::string_view, 7> dayNames{"Sunday",   "Monday", "Tuesday", "Wednesday",
                                                   "Thursday", "Friday", "Saturday"};

// Pads with zeros but never cuts, which is why DatePart reduces the year itself for "yy".
std::string Digits(int number, std::size_t count) {
    return fmt::format("{:0{}}", number, count);
}

/// A number of one or two digits, or a name: short for three letters, whole for four.
std::string DigitsOrName(int number, std::size_t count, std::string_view name) {
    if (count <= 2) return Digits(number, count);
    return std::string(count == 3 ? name.substr(0, 3) : name);
}

std::string DatePart(const CivilTime& time, char letter, std::size_t count) {
    switch (letter) {
    case 'y': return count <= 2 ? Digits(time.year % 100, count) : Digits(time.year, count);
    // The name is looked up even if only digits are shown, so the month must be 1 to 12.
    case 'M': return DigitsOrName(time.month, count, monthNames[time.month - 1]);
    case 'd': return DigitsOrName(time.day, count, dayNames[time.weekday]);
    case 'H': return Digits(time.hour, count);
    // Maps 0 to 12 and 13 to 1, while 12 stays 12.
    case 'h': return Digits((time.hour + 11) % 12 + 1, count);
    case 'm': return Digits(time.minute, count);
    case 's': return Digits(time.second, count);
    // Cuts instead of rounding: 1500 microseconds are "001500", so "fff" gives 001. Beyond six
    // places zeros follow.
    case 'f': return Digits(time.microsecond, 6).append(count, '0').substr(0, count);
    case 't': return std::string(time.hour < 12 ? "AM" : "PM").substr(0, count);
    default: return std::string(count, letter);
    }
}

/// Calls `part` for each run of one letter and keeps what is quoted.
template <class Part>
std::string FillRuns(std::string_view pattern, Part part) {
    std::string text;
    while (!pattern.empty()) {
        char letter = pattern[0];
        if (letter == '\\') {
            text += pattern.substr(1, 1);
            pattern.remove_prefix(std::min<std::size_t>(2, pattern.size()));
        } else if (letter == '\'' || letter == '"') {
            // A quote that is never closed keeps the rest of the pattern as text.
            std::size_t end = std::min(pattern.find(letter, 1), pattern.size());
            text += pattern.substr(1, end - 1);
            pattern.remove_prefix(std::min(end + 1, pattern.size()));
        } else {
            std::size_t count = std::min(pattern.find_first_not_of(letter), pattern.size());
            text += part(letter, count);
            pattern.remove_prefix(count);
        }
    }
    return text;
}

} // namespace

std::string FormatDate(DateTime time, std::string_view pattern) {
    CivilTime civil = ToCivil(time);
    return FillRuns(pattern, [&](char letter, std::size_t count) { return DatePart(civil, letter, count); });
}

std::string FormatDuration(std::chrono::microseconds length, std::string_view pattern) {
    // Days are split off first, so hours run from 0 to 23: 25 hours give 1 for "d" and 01 for
    // "hh".
    CivilTime rest = ToCivil(DateTime(std::chrono::abs(length) % std::chrono::days(1)));
    auto days = static_cast<int>(std::chrono::abs(length) / std::chrono::days(1));
    return FillRuns(pattern, [&](char letter, std::size_t count) {
        if (letter == 'd') return Digits(days, count);
        // As a length has no noon, h is read as H; otherwise zero hours would show as 12.
        return DatePart(rest, letter == 'h' ? 'H' : letter, count);
    });
}

// Patterns with places

std::string FormatValue::Text(std::string_view pattern) const {
    return std::visit(
        [pattern]<class V>(const V& held) -> std::string {
            if constexpr (std::is_same_v<V, DateTime>) {
                return pattern.empty() ? IsoText(held) : FormatDate(held, pattern);
            } else if constexpr (std::is_same_v<V, std::string_view>) {
                // Texts ignore the pattern, and so do bools, which are held as texts.
                return std::string(held);
            } else {
                return FormatNumber(held, pattern);
            }
        },
        value);
}

/// The text for a place such as {1:D2}.
static std::string FillPlace(std::string_view place, std::initializer_list<FormatValue> values) {
    std::string_view inside = place.substr(1, place.size() - 2);
    std::size_t colon = std::min(inside.find(':'), inside.size());
    std::optional<unsigned> index = ParseNumber<unsigned>(inside.substr(0, colon));
    // A place with no number or too high a number goes out unchanged, braces included.
    if (!index || *index >= values.size()) return std::string(place);
    return values.begin()[*index].Text(inside.substr(std::min(colon + 1, inside.size())));
}

std::string FormatText(std::string_view pattern, std::initializer_list<FormatValue> values) {
    std::string text;
    for (std::size_t at = 0; at < pattern.size();) {
        bool isBrace = pattern[at] == '{' || pattern[at] == '}';
        bool isDoubled = isBrace && at + 1 < pattern.size() && pattern[at + 1] == pattern[at];
        // Only a single opening brace starts a place, and it ends at the next closing one. Without
        // that, the brace is copied like a letter.
        std::size_t end = pattern[at] == '{' && !isDoubled ? pattern.find('}', at) : pattern.npos;
        if (end == pattern.npos) {
            text += pattern[at];
            // Skips both braces of a pair after writing one, so "{{0}}" gives "{0}" and fills
            // nothing.
            at += isDoubled ? 2 : 1;
        } else {
            text += FillPlace(pattern.substr(at, end + 1 - at), values);
            at = end + 1;
        }
    }
    return text;
}

} // namespace engine
