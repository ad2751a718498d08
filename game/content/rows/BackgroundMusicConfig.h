/*
 * Describes one piece of music as a table row: which audio to play, how loud, and whether to loop
 * or preload it.
 */
#pragma once
#include "engine/data/Reflect.h"
#include "game/content/FieldCheck.h"

#include <string>

namespace game {

/// A piece of music.
struct BackgroundMusicConfig {
    int ID = 0;
    std::string Name;
    std::string AudioPath;
    // The checks want it given and within 0 to 1.
    float Volume = 0;
    bool UseLoop = false;
    bool UsePreLoad = false;

    REFLECT(BackgroundMusicConfig, ID, Name, AudioPath, Volume, UseLoop, UsePreLoad)
    static constexpr FieldCheck checks[]{
        {.fields = "AudioPath Volume", .needed = true},
        {.fields = "Volume", .min = 0, .max = 1},
        {.fields = "AudioPath", .assetIn = "BGM/"},
    };
};

} // namespace game
