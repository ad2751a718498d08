#pragma once
#include <string>
#include <string_view>

namespace engine {

/// Only the letters A to Z change.
std::string ToLower(std::string_view text);
std::string ToUpper(std::string_view text);

std::string ReplaceAll(std::string text, std::string_view what, std::string_view by);

} // namespace engine
