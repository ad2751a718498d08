#include "game/core/extensions/ExtensionColorText.h"
#include "engine/draw/HtmlColor.h"

#include <algorithm>
#include <cmath>

namespace game {

static std::string HexOfChannel(float fraction) {
    return fmt::format("{:02X}", std::lround(std::clamp(fraction, 0.0f, 1.0f) * 255));
}

std::string ExtensionColorText::SetColorText(std::string_view text, std::string_view hexColor) {
    return fmt::format("<color=#{}>{}</color>", hexColor, text);
}

std::string ExtensionColorText::SetColorText(std::string_view text, const engine::Color& color) {
    return SetColorText(text, ToHexString(color));
}

std::string ExtensionColorText::ToHexString(const engine::Color& color) {
    return HexOfChannel(color.r) + HexOfChannel(color.g) + HexOfChannel(color.b);
}

std::string ExtensionColorText::ToHexStringWithAlpha(const engine::Color& color) {
    return ToHexString(color) + HexOfChannel(color.a);
}

engine::Color ExtensionColorText::ToColor(const engine::FormatValue& value) {
    std::string text = value.Text("");
    auto color = engine::ParseHtmlColor(text);
    if (!color) color = engine::ParseHtmlColor("#" + text);
    return color.value_or(engine::Color{0, 0, 0, 0});
}

} // namespace game
