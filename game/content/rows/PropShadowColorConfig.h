#pragma once
#include "engine/data/Reflect.h"
#include "engine/draw/Color.h"
#include "engine/draw/HtmlColor.h"
#include "game/content/FieldCheck.h"

#include <string>

namespace game {

/// The colour of the shadows below the props of a theme.
struct PropShadowColorConfig {
    int ThemeID = 0;
    std::string Color; // "#40AC1A"

    REFLECT(PropShadowColorConfig, ThemeID, Color)
    static constexpr FieldCheck checks[]{
        {.fields = "ThemeID", .linksTo = "DungeonThemeConfigs", .min = 0},
        {.fields = "Color", .needed = true},
    };

    /// Magenta, which nobody overlooks, when the text is no colour.
    engine::Color GetColor() const { return engine::ParseHtmlColor(Color).value_or(engine::Rgb(0xFF00FF)); }
};

} // namespace game
