/*
 * Checks the stats of an equipment set and its three lists of values.
 */
#include "game/content/rows/EquipmentSetData.h"

#include "game/content/ContentCheck.h"
#include "game/content/rows/StatAddedConfig.h"

namespace game {

void EquipmentSetData::Check(RowReport& report) const {
    CheckShownBonuses(Stats, report);
    for (const std::vector<float>* values : {&Set2Value, &Set4Value, &Set6Value}) {
        // Fewer values are accepted: with 3 stats, 2 values pass and 4 are reported.
        if (values->size() > Stats.size()) report.Mistake("has more values than Stats");
        if (std::ranges::count(*values, 0) > 0) report.Mistake("lists a bonus of 0, which screens show");
    }
}

} // namespace game
