/*
 * Reads colours from text, either as hexadecimal digits after a hash or as one of a few names, and
 * gives nothing for text that fits neither.
 */
#include "engine/draw/Color.h"

#include <charconv>

namespace engine {
namespace {

struct NamedColor {
    std::string_view name;
    std::uint32_t code;
};

// As texts with tags name them, light enough to be read on dark panels.
constexpr NamedColor namedColors[] = {
    {"black", 0x000000}, {"blue", 0x5AA0FF},  {"cyan", 0x00FFFF},    {"gray", 0x808080},   {"green", 0x3DD68C},
    {"grey", 0x808080},  {"lime", 0x00FF00},  {"magenta", 0xFF00FF}, {"orange", 0xFFA500}, {"purple", 0xA020F0},
    {"red", 0xFF5266},   {"white", 0xFFFFFF}, {"yellow", 0xFFFF00},
};

std::optional<Color> ParseDigits(std::string_view digits) {
    std::uint32_t code = 0;
    auto [end, error] = std::from_chars(digits.data(), digits.data() + digits.size(), code, 16);
    // The digits must fill the whole text. Empty text and numbers beyond 32 bits are reported as
    // errors by from_chars.
    if (error != std::errc() || end != digits.data() + digits.size()) return std::nullopt;
    // Repeats each digit, so F80 becomes FF8800.
    auto doubled = [](std::uint32_t rgb) {
        return (rgb >> 8 & 15) * 0x110000 + (rgb >> 4 & 15) * 0x1100 + (rgb & 15) * 0x11;
    };
    switch (digits.size()) {
    case 3: return Rgb(doubled(code));
    // The last digit is the alpha: 8 gives 0x88, or 136 of 255.
    case 4: return Rgb(doubled(code >> 4), static_cast<int>(code & 15) * 0x11);
    case 6: return Rgb(code);
    case 8: return Rgb(code >> 8, static_cast<int>(code & 255));
    default: return std::nullopt;
    }
}

} // namespace

std::optional<Color> Color::Parse(std::string_view text) {
    if (text.starts_with('#')) return ParseDigits(text.substr(1));
    // Names must match exactly, so "Red" isn't found.
    for (const NamedColor& color : namedColors) {
        if (color.name == text) return Rgb(color.code);
    }
    return std::nullopt;
}

} // namespace engine
