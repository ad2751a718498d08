#pragma once
#include "engine/data/Reflect.h"
#include "game/content/FieldCheck.h"

#include <vector>

namespace game {

/// What a hero gains with each power-up of a run.
struct LevelUpIngameData {
    int ID = 0;
    int ChaId = 0;                     // the hero
    std::vector<int> GainStatIds;      // rows of `StatAddedConfigs`
    std::vector<float> GainStatValues; // raw, one for each

    REFLECT(LevelUpIngameData, ID, ChaId, GainStatIds, GainStatValues)
    static constexpr FieldCheck checks[]{
        {.fields = "ChaId", .linksTo = "CharacterDatas"},
        {.fields = "GainStatIds", .linksTo = "StatAddedConfigs"},
        {.fields = "GainStatIds", .needed = true},
        {.fields = "GainStatValues", .pairsWith = "GainStatIds"},
    };
};

} // namespace game
