#pragma once
#include <fmt/format.h>
#include <string>

namespace game {

/// "01:02:05". Fractions of a second are dropped, and after 24 hours it begins again.
inline std::string RunTimeText(float seconds) {
    const int whole = static_cast<int>(seconds);
    return fmt::format("{:02}:{:02}:{:02}", whole / 3600 % 24, whole / 60 % 60, whole % 60);
}

} // namespace game
