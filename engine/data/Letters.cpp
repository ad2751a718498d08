/*
 * Each function works on its own copy of the text, byte by byte, and returns that copy.
 */
#include "engine/data/Letters.h"

#include <algorithm>
#include <cctype>

namespace engine {

std::string ToLower(std::string_view text) {
    std::string lower(text);
    // A negative char would be undefined for std::tolower, hence unsigned char.
    std::ranges::transform(lower, lower.begin(), [](unsigned char letter) { return std::tolower(letter); });
    return lower;
}

std::string ToUpper(std::string_view text) {
    std::string upper(text);
    std::ranges::transform(upper, upper.begin(), [](unsigned char letter) { return std::toupper(letter); });
    return upper;
}

std::string ReplaceAll(std::string text, std::string_view what, std::string_view by) {
    // An empty text is found everywhere, so the loop would never end.
    if (what.empty()) return text;
    // Searches on behind the inserted text, so replacing "a" by "aa" ends.
    for (std::size_t at = text.find(what); at != text.npos; at = text.find(what, at + by.size())) {
        text.replace(at, what.size(), by);
    }
    return text;
}

} // namespace engine
