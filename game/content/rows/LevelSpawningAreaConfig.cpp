/*
 * Reports a spawning area that names no monsters and whose NpcTypes match no monster in the
 * tables.
 */
#include "game/content/rows/LevelSpawningAreaConfig.h"

#include "game/content/ContentCheck.h"
#include "game/content/ContentDataStorage.h"
#include "game/content/rows/MonsterData.h"

namespace game {

void LevelSpawningAreaConfig::Check(RowReport& report) const {
    if (!MonsterIDs.empty()) return;
    auto isWanted = [this](const MonsterData* monster) { return std::ranges::count(NpcTypes, monster->NpcType) > 0; };
    // One match in any theme is enough; an empty NpcTypes matches none.
    if (std::ranges::any_of(report.Storage().MonsterDatas.Rows(), isWanted)) return;
    report.Mistake("nothing appears: it names no monsters, and none is of its NpcTypes");
}

} // namespace game
