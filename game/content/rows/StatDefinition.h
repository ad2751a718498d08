#pragma once
#include "game/content/FieldCheck.h"
#include "game/content/rows/StatTypes.h"

#include <string>

namespace game {

/// How one stat is shown, and the range that its total is held in.
struct StatDefinition {
    int ID = 0;           // one of `BaseStatDefinitions` or `AdditionalStatDefinitions`
    std::string CodeName; // the short label of lists and bonuses
    std::string Name;
    StatValueFormat ValueFormat{};
    float Min = 0;
    float Max = 0;
    std::string Description;
    std::string IconPath;

    REFLECT(StatDefinition, ID, CodeName, Name, ValueFormat, Min, Max, Description, IconPath)
    static constexpr FieldCheck checks[]{
        {.fields = "CodeName Name ValueFormat Max", .needed = true},
        {.fields = "IconPath", .assetIn = ""},
    };
};

} // namespace game
