/*
 * A content row that keeps a named list of lights, each of which must have an EmissionIntensity.
 */
#pragma once
#include "game/content/FieldCheck.h"
#include "game/content/rows/LightConfig.h"

#include <string>
#include <vector>

namespace game {

/// The lights of a battle scene.
struct EnvironmentLightConfig {
    int ID = 0;
    std::string Name;
    // Qualified because the field has the same name as its type.
    std::vector<game::LightConfig> LightConfig;

    REFLECT(EnvironmentLightConfig, ID, Name, LightConfig)
    static constexpr FieldCheck checks[]{{.fields = "LightConfig.EmissionIntensity", .needed = true}};
};

} // namespace game
