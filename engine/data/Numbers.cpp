/*
 * Rounds numbers and turns them into text and back, the same way under any locale. ParseNumber
 * trims the text, lets ReadNumber convert it and then judges where the reading stopped and with
 * which error. ReadNumber has two forms, chosen by what the standard library offers, and both must
 * report end and error alike. NumberText goes the other way through ShortestText.
 */
#include "engine/data/Numbers.h"
#include <algorithm>
#include <cctype>
#include <cerrno>
#include <charconv>
#include <clocale>
#include <cmath>
#include <cstdlib>

namespace engine {

double RoundToEven(double value) {
    // Independent of the processor's rounding mode, which sound and graphics drivers may change.
    double below = std::floor(value);
    // From 0 up to 1, also below zero: -2.5 gives -3 and 0.5, and as -3 is odd the result is -2.
    double rest = value - below;
    if (rest < 0.5) return below;
    if (rest > 0.5) return below + 1;
    return std::fmod(below, 2) == 0 ? below : below + 1;
}

double RoundToEven(double value, int digits) {
    double scale = std::pow(10.0, digits);
    double rounded = RoundToEven(value * scale) / scale;
    // Scaling can overflow: 1e308 with 2 digits becomes infinite, so the value is returned
    // unrounded.
    return std::isfinite(rounded) ? rounded : value;
}

/// Of a number outside the range: whether it is too close to 0, not too large.
static bool IsTiny(std::string_view digits) {
    // Judges by spelling alone, and only after the reader found the number out of range: "-1e-400"
    // counts as tiny, "1e400" does not.
    if (digits.starts_with('-')) digits.remove_prefix(1);
    return digits.starts_with('0') || digits.find("e-") != digits.npos || digits.find("E-") != digits.npos;
}

#ifdef __cpp_lib_to_chars
template <class T>
static std::from_chars_result ReadNumber(const char* from, const char* to, T& number) {
    return std::from_chars(from, to, number);
}
#else
// The standard library of phones reads only whole numbers so.
template <class T>
static std::from_chars_result ReadNumber(const char* from, const char* to, T& number) {
    if constexpr (std::is_integral_v<T>) {
        return std::from_chars(from, to, number);
    } else {
        static const locale_t plain = newlocale(LC_ALL_MASK, "C", nullptr);
        // strtod would skip white space and accept a plus; std::from_chars does neither, so both
        // are refused here.
        if (from == to || *from == '+' || std::isspace(static_cast<unsigned char>(*from))) {
            return {from, std::errc::invalid_argument};
        }
        // The copy supplies the final zero that strtod needs. Cutting at an x keeps "0x10" from
        // being read as hexadecimal: only the 0 is read, and ParseNumber refuses the rest.
        const std::string text(from, std::find_if(from, to, [](char c) { return c == 'x' || c == 'X'; }));
        char* end = nullptr;
        // strtod sets errno on failure but does not clear it, so an old ERANGE would be mistaken
        // for a new one.
        errno = 0;
        T value{};
        if constexpr (std::is_same_v<T, float>) {
            value = strtof_l(text.c_str(), &end, plain);
        } else {
            value = strtod_l(text.c_str(), &end, plain);
        }
        const char* stop = from + (end - text.c_str());
        if (stop == from) return {from, std::errc::invalid_argument};
        if (errno == ERANGE) return {stop, std::errc::result_out_of_range};
        number = value;
        return {stop, std::errc()};
    }
}
#endif

template <class T>
std::optional<T> ParseNumber(std::string_view text) {
    constexpr std::string_view blanks = " \t\r\n\v\f";
    std::size_t start = text.find_first_not_of(blanks);
    if (start == text.npos) return std::nullopt;
    text = text.substr(start, text.find_last_not_of(blanks) - start + 1);
    // The readers take no plus. "+5" becomes "5", while "+-5" keeps its plus and is therefore
    // refused.
    if (text.size() > 1 && text[0] == '+' && text[1] != '-') text.remove_prefix(1);

    T number{};
    auto [end, error] = ReadNumber(text.data(), text.data() + text.size(), number);
    // Also catches "12abc", and "-1" for unsigned types, where reading stops at the start.
    if (end != text.data() + text.size()) return std::nullopt;
    if (error == std::errc()) return number;
    // A fraction too small for the type becomes 0, one too large gives none.
    bool isTiny = std::is_floating_point_v<T> && error == std::errc::result_out_of_range && IsTiny(text);
    return isTiny ? std::optional(T()) : std::nullopt;
}

// The template's body is visible only here, so a further number type needs a line here and an
// extern one in the header.
template std::optional<int> ParseNumber(std::string_view);
template std::optional<unsigned> ParseNumber(std::string_view);
template std::optional<std::int64_t> ParseNumber(std::string_view);
template std::optional<std::uint64_t> ParseNumber(std::string_view);
template std::optional<float> ParseNumber(std::string_view);
template std::optional<double> ParseNumber(std::string_view);

template <class T>
static std::string ShortestText(T value) {
    // Enough for the longest shortest form of a double, 24 characters. T matters: 0.1f gives 0.1
    // as float, but 0.10000000149011612 as double.
    char buffer[32];
    return {buffer, std::to_chars(buffer, buffer + sizeof(buffer), value).ptr};
}

std::string NumberText(double value) {
    return ShortestText(value);
}

std::string NumberText(float value) {
    return ShortestText(value);
}

} // namespace engine
