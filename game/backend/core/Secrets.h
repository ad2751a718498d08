#pragma once
#include <string>
#include <string_view>

namespace game {

/// Blanks out what no log may show: e-mail addresses, and values named like a password, token, key or receipt, in JSON,
/// headers and addresses alike, also when the text is damaged or stands within another one.
std::string MaskSecrets(std::string_view text);

} // namespace game
