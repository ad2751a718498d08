#pragma once
#include "engine/data/Reflect.h"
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
};

} // namespace game
