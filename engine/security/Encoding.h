#pragma once
#include <optional>
#include <string>
#include <string_view>

namespace engine {

std::string ToHex(std::string_view bytes); // lower case
std::string ToUpperHex(std::string_view bytes);
std::optional<std::string> FromHex(std::string_view text);

std::string ToBase64(std::string_view bytes);
/// With "-" and "_" and without padding, for addresses and file names.
std::string ToBase64Url(std::string_view bytes);
/// Reads both alphabets, with or without padding.
std::optional<std::string> FromBase64(std::string_view text);

} // namespace engine
