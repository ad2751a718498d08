#pragma once

namespace engine {

/// Whether Unicode counts the character as a number: a digit of any script, a numeral or a fraction.
bool IsUnicodeNumber(char32_t letter);

} // namespace engine
