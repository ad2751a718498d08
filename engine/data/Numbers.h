#pragma once
#include <concepts>
#include <cstdint>
#include <limits>
#include <optional>
#include <string>
#include <string_view>
#include <type_traits>
#include <utility>

namespace engine {

/// To the nearest whole number, halves to the even neighbour: 2.5 gives 2, 3.5 gives 4, -2.5 gives -2.
double RoundToEven(double value);
/// The same with this many digits behind the point.
double RoundToEven(double value, int digits);

/// Converts a number to a narrower type; what does not fit becomes the nearest end of its range, and not-a-number 0.
/// Fractions are cut off.
template <std::integral To, class From>
constexpr To Saturate(From value) {
    using Limits = std::numeric_limits<To>;
    if constexpr (std::is_floating_point_v<From>) {
        if (value != value) return 0;
        if (value <= static_cast<From>(Limits::min())) return Limits::min();
        if (value >= static_cast<From>(Limits::max())) return Limits::max();
        return static_cast<To>(value);
    } else {
        if (std::cmp_less(value, Limits::min())) return Limits::min();
        if (std::cmp_greater(value, Limits::max())) return Limits::max();
        return static_cast<To>(value);
    }
}

/// Rounds halves to even and saturates.
inline int RoundToInt(double value) {
    return Saturate<int>(RoundToEven(value));
}

/// Reads a whole text as a number, with a point whatever the device's language. White space around it and a leading
/// plus are allowed; anything else, or a value outside the type's range, gives none.
template <class T>
std::optional<T> ParseNumber(std::string_view text);

/// The shortest text that reads back as the same number: 1.5, 3, 1e+20.
std::string NumberText(double value);
std::string NumberText(float value);

extern template std::optional<int> ParseNumber(std::string_view);
extern template std::optional<unsigned> ParseNumber(std::string_view);
extern template std::optional<std::int64_t> ParseNumber(std::string_view);
extern template std::optional<std::uint64_t> ParseNumber(std::string_view);
extern template std::optional<float> ParseNumber(std::string_view);
extern template std::optional<double> ParseNumber(std::string_view);

} // namespace engine
