#pragma once
#include "engine/data/Reflect.h"
#include "game/content/FieldCheck.h"

#include <string>

namespace game {

/// One sound. `SfxPlayData` says how it is played.
struct SfxData {
    int SfxID = 0;
    std::string Name;
    std::string Description; // for designers
    std::string Path;        // of the clip

    REFLECT(SfxData, SfxID, Name, Description, Path)
    static constexpr FieldCheck checks[]{
        {.fields = "Path", .needed = true},
        {.fields = "Path", .assetIn = "Sfx/"},
    };
};

} // namespace game
