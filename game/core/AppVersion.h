#pragma once
#include <string_view>

namespace game {

/// What the store, the servers and the player call this build.
inline constexpr std::string_view appVersion = "1.0.0";

} // namespace game
