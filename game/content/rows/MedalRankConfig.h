/*
 * Holds one rank of medals with its begin and end conditions; name and icon are required, and the
 * icon path is also checked as an asset.
 */
#pragma once
#include "engine/data/Reflect.h"
#include "game/content/FieldCheck.h"

#include <string>

namespace game {

/// A rank of medals.
struct MedalRankConfig {
    int ID = 0;
    int BeginCondition = 0;
    int EndCondition = 0;
    std::string IconPath;
    std::string Name;

    REFLECT(MedalRankConfig, ID, BeginCondition, EndCondition, IconPath, Name)
    static constexpr FieldCheck checks[]{
        {.fields = "IconPath Name", .needed = true},
        {.fields = "IconPath", .assetIn = ""},
    };
};

} // namespace game
