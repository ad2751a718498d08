#pragma once
#include "engine/data/Reflect.h"
#include "game/content/FieldCheck.h"

#include <vector>

namespace game {

/// A skill that comes with a level and a rarity.
struct PerkData {
    int ID = 0;
    int ObjectID = 0;
    int SkillID = 0;
    int LevelUnlock = 0; // below 0: any
    int RarityUnlock = 0;
    std::vector<int> StatIDs;
    std::vector<float> StatValues;

    REFLECT(PerkData, ID, ObjectID, SkillID, LevelUnlock, RarityUnlock, StatIDs, StatValues)
    static constexpr FieldCheck checks[]{
        {.fields = "SkillID", .linksTo = "SpellDatas"},
        {.fields = "StatIDs", .linksTo = "StatAddedConfigs", .min = 0},
        {.fields = "StatValues", .pairsWith = "StatIDs"},
    };
};

} // namespace game
