/*
 * Reads a colour as HTML means it: texts with "#" go to `Color::Parse`, others are lowered and
 * looked up in a fixed table.
 */
#include "engine/draw/HtmlColor.h"

#include "engine/data/Letters.h"

namespace engine {

std::optional<Color> ParseHtmlColor(std::string_view text) {
    // Names must be in lower case here, as the text is lowered before it is compared: "Orange"
    // finds "orange" and gives 0xFFA500. Anything else gives no colour.
    constexpr std::pair<std::string_view, std::uint32_t> names[] = {
        {"aqua", 0x00FFFF},   {"black", 0x000000},    {"blue", 0x0000FF},    {"brown", 0xA52A2A},
        {"cyan", 0x00FFFF},   {"darkblue", 0x00008B}, {"fuchsia", 0xFF00FF}, {"gray", 0x808080},
        {"green", 0x008000},  {"grey", 0x808080},     {"lime", 0x00FF00},    {"lightblue", 0xADD8E6},
        {"navy", 0x000080},   {"magenta", 0xFF00FF},  {"maroon", 0x800000},  {"olive", 0x808000},
        {"orange", 0xFFA500}, {"purple", 0x800080},   {"red", 0xFF0000},     {"silver", 0xC0C0C0},
        {"teal", 0x008080},   {"white", 0xFFFFFF},    {"yellow", 0xFFFF00},
    };
    if (text.starts_with('#')) return Color::Parse(text);
    const std::string lower = ToLower(text);
    for (auto [name, code] : names) {
        if (name == lower) return Rgb(code);
    }
    return std::nullopt;
}

} // namespace engine
