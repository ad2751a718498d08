#pragma once
#include "engine/data/Reflect.h"
#include "game/content/FieldCheck.h"

#include <string>

namespace game {

/// A style of floors: props, walls, ground, sky and monsters go by its number.
struct DungeonThemeConfig {
    int ID = 0;
    std::string Name;

    REFLECT(DungeonThemeConfig, ID, Name)
    static constexpr FieldCheck checks[]{{.fields = "Name", .needed = true}};
};

} // namespace game
