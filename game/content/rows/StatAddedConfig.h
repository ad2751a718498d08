#pragma once
#include "game/content/FieldCheck.h"
#include "game/content/rows/StatTypes.h"

#include <string>
#include <vector>

namespace game {

class RowReport;

/// What a kind of bonus does to which stat. Levels, rarities and equipment list bonuses as pairs of such a row and a
/// raw value.
struct StatAddedConfig {
    int ID = 0;
    int BaseStatID = 0;
    std::string DisplayName;
    std::string CodeName;
    StatAddedMethod AddMethod{};
    bool UseRound = false;
    StatValueFormat ValueFormat{}; // of the raw value

    REFLECT(StatAddedConfig, ID, BaseStatID, DisplayName, CodeName, AddMethod, UseRound, ValueFormat)
    static constexpr FieldCheck checks[]{
        {.fields = "BaseStatID", .linksTo = "StatDefinitionDatas", .min = 0},
        {.fields = "DisplayName AddMethod ValueFormat", .needed = true},
    };
    void Check(RowReport& report) const;
};

/// For rows whose bonuses screens list by `CharacterDataHelper::GetStatStr`, which reads the base parts of a stat only.
void CheckShownBonuses(const std::vector<int>& bonuses, RowReport& report);

} // namespace game
