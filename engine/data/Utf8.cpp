/*
 * Measures, counts, reads and writes UTF-8. Reading relies on the strict length check, so
 * malformed bytes come out as the replacement character and never as a wrong letter.
 */
#include "engine/data/Utf8.h"

#include <algorithm>

namespace engine {

std::size_t Utf8Length(std::string_view text, std::size_t position) {
    auto byte = [&](std::size_t offset) {
        // Past the end this gives 0, which is no continuation byte, so a sequence cut short fails.
        return position + offset < text.size() ? static_cast<unsigned char>(text[position + offset]) : 0u;
    };
    auto continues = [&](std::size_t offset) { return (byte(offset) & 0xC0) == 0x80; };

    unsigned first = byte(0);
    if (first < 0x80) return position < text.size() ? 1 : 0;
    // C0 and C1 could only encode characters that fit in one byte.
    if (first >= 0xC2 && first <= 0xDF) return continues(1) ? 2 : 0;
    if ((first & 0xF0) == 0xE0) {
        bool overlong = first == 0xE0 && byte(1) < 0xA0;
        // ED A0 would begin D800, the first surrogate.
        bool surrogate = first == 0xED && byte(1) >= 0xA0;
        return continues(1) && continues(2) && !overlong && !surrogate ? 3 : 0;
    }
    if (first >= 0xF0 && first <= 0xF4) {
        bool overlong = first == 0xF0 && byte(1) < 0x90;
        // F4 90 would begin 110000, just past the last character.
        bool tooLarge = first == 0xF4 && byte(1) >= 0x90;
        return continues(1) && continues(2) && continues(3) && !overlong && !tooLarge ? 4 : 0;
    }
    return 0;
}

std::size_t CountLetters(std::string_view text) {
    return std::ranges::count_if(text, [](char byte) { return (byte & 0xC0) != 0x80; });
}

char32_t TakeUtf8(std::string_view& text) {
    std::size_t length = Utf8Length(text);
    if (length == 0) {
        // Taking one byte keeps a caller's loop moving. Empty text gives the same result, so test
        // for the end first.
        text.remove_prefix(text.empty() ? 0 : 1);
        return replacementCharacter;
    }
    constexpr unsigned char firstBits[] = {0, 0x7F, 0x1F, 0x0F, 0x07};
    char32_t character = static_cast<unsigned char>(text[0]) & firstBits[length];
    // E2 82 AC starts as 2, becomes 82 and then 20AC.
    for (std::size_t i = 1; i < length; i++) character = character << 6 | (text[i] & 0x3F);
    text.remove_prefix(length);
    return character;
}

void AppendUtf8(std::string& text, char32_t character) {
    if (character > 0x10FFFF || (character >= 0xD800 && character <= 0xDFFF)) character = replacementCharacter;
    auto tail = [&](int shift) { text += static_cast<char>(0x80 | (character >> shift & 0x3F)); };
    if (character < 0x80) {
        text += static_cast<char>(character);
    } else if (character < 0x800) {
        text += static_cast<char>(0xC0 | character >> 6);
        tail(0);
    } else if (character < 0x10000) {
        // For 20AC this writes E2, and the tails add 82 and AC.
        text += static_cast<char>(0xE0 | character >> 12);
        tail(6);
        tail(0);
    } else {
        text += static_cast<char>(0xF0 | character >> 18);
        tail(12);
        tail(6);
        tail(0);
    }
}

} // namespace engine
