#pragma once
#include "engine/data/TextFormat.h"
#include "engine/draw/Color.h"

#include <string>
#include <string_view>

namespace game {

/// Colours inside texts.
class ExtensionColorText {
public:
    static std::string SetColorText(std::string_view text, std::string_view hexColor);
    static std::string SetColorText(std::string_view text, const engine::Color& color);
    static std::string ToHexString(const engine::Color& color);          // FFC93C
    static std::string ToHexStringWithAlpha(const engine::Color& color); // FFC93CFF
    /// Reads a colour with or without its #; anything else is transparent.
    static engine::Color ToColor(const engine::FormatValue& value);
};

} // namespace game
