#pragma once
#include <compare>
#include <cstdint>
#include <string_view>

namespace game {

/// A version "major.minor.patch". The first number that differs decides a comparison.
struct AppVersionInfo {
    std::int32_t major = 0;
    std::int32_t minor = 0;
    std::int32_t patch = 0;

    /// Numbers after the third are ignored. Throws `std::invalid_argument` for fewer, or for a part that is no number.
    static AppVersionInfo GetAppVersionFromString(std::string_view text);

    auto operator<=>(const AppVersionInfo&) const = default;
};

} // namespace game
