#pragma once
#include <string>
#include <string_view>

namespace engine {

constexpr char32_t replacementCharacter = 0xFFFD;

/// Length of the valid UTF-8 character at this place, 0 when the bytes there are none.
std::size_t Utf8Length(std::string_view text, std::size_t position = 0);

std::size_t CountLetters(std::string_view text);

/// Takes the next character off the front of the text; a broken byte gives the replacement character.
char32_t TakeUtf8(std::string_view& text);

void AppendUtf8(std::string& text, char32_t character);

} // namespace engine
