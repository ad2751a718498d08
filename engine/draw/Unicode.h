#pragma once

namespace engine {

/// Whether Unicode counts the character as a number: a digit of any script, a numeral or a fraction.
bool IsUnicodeNumber(char32_t letter);

/// Whether a line may end between two letters that stand together: not behind an opening mark such as "「", and not
/// before a closing one or a mark of punctuation such as "，".
bool MayBreakBetween(char32_t before, char32_t after);

} // namespace engine
