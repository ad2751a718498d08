#pragma once
#include "engine/data/Reflect.h"
#include "game/content/FieldCheck.h"

#include <string>

namespace game {

/// A way to play a sound. Whoever makes a sound names one of these.
struct SfxPlayData {
    static constexpr float wholeClip = -1; // as a duration

    int ID = 0;
    std::string Description; // for designers
    int SfxID = 0;
    bool AttachToObject = false; // it moves with whoever makes it
    float Volume = 0;            // times the player's own setting
    float Pitch = 0;
    float Duration = 0; // seconds at pitch 1
    float Delay = 0;    // seconds
    bool Loop = false;  // until the duration is over

    REFLECT(SfxPlayData, ID, Description, SfxID, AttachToObject, Volume, Pitch, Duration, Delay, Loop)
    static constexpr FieldCheck checks[]{
        {.fields = "SfxID", .linksTo = "SfxDatas", .min = 0},
        {.fields = "Volume Pitch Duration", .needed = true},
        {.fields = "Volume", .min = 0, .max = 1},
        {.fields = "Pitch", .min = 0},
    };
};

} // namespace game
