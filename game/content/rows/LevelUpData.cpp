/*
 * Makes sure that the stats of a hero's level are base bonuses, plain or percent.
 */
#include "game/content/rows/LevelUpData.h"

#include "game/content/ContentCheck.h"
#include "game/content/ContentDataStorage.h"
#include "game/content/rows/StatAddedConfig.h"

namespace game {

void LevelUpData::Check(RowReport& report) const {
    for (int id : StatIDs) {
        const StatAddedConfig* bonus = report.Storage().StatAddedConfigs.Find(id);
        // An id without a row is passed over here, since the link check on StatIDs covers it.
        if (!bonus || bonus->AddMethod == StatAddedMethod::BaseBonus) continue;
        if (bonus->AddMethod == StatAddedMethod::PercentBaseBonus) continue;
        report.Mistake(fmt::format("level {} lists bonus {}, but levels only raise base bonuses", level, id));
    }
}

} // namespace game
