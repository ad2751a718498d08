#pragma once
#include <optional>
#include <string>
#include <string_view>

namespace engine {

/// AES in CBC mode with PKCS7 padding; the key has 16, 24 or 32 bytes, the start vector 16.
std::string EncryptAesCbc(std::string_view plain, std::string_view key, std::string_view iv);
std::optional<std::string> DecryptAesCbc(std::string_view secret, std::string_view key, std::string_view iv);

/// Encrypts so that nobody without the key can read or change the result unnoticed; the key has 32 bytes.
std::string Seal(std::string_view plain, std::string_view key);
/// Empty when the text was changed or sealed with another key.
std::optional<std::string> Unseal(std::string_view sealed, std::string_view key);

} // namespace engine
