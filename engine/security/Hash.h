#pragma once
#include <string>
#include <string_view>

namespace engine {

// All results are raw bytes; `ToHex` and `ToBase64` make text of them.
std::string Md5(std::string_view bytes);
std::string Sha256(std::string_view bytes);
std::string HmacSha256(std::string_view key, std::string_view bytes);

/// Compares in a time that tells nothing about where two secrets differ.
bool SameSecret(std::string_view a, std::string_view b);

/// Unpredictable bytes for keys, tokens and salts; game rules use `Random`.
std::string RandomBytes(std::size_t count);

} // namespace engine
