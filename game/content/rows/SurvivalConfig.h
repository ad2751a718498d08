#pragma once
#include "engine/data/Reflect.h"
#include "game/content/FieldCheck.h"

namespace game {

/// How monsters grow with the waves of the survival mode.
struct SurvivalConfig {
    int ID = 0;
    int waveIncrease = 0;      // waves from one step to the next
    float percentIncrease = 0; // share of strength added with each step

    REFLECT(SurvivalConfig, ID, waveIncrease, percentIncrease)
    static constexpr FieldCheck checks[]{{.fields = "waveIncrease percentIncrease", .needed = true}};
};

} // namespace game
