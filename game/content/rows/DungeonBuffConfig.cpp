#include "game/content/rows/DungeonBuffConfig.h"

#include "game/content/ContentCheck.h"

namespace game {

void DungeonBuffConfig::Check(RowReport& report) const {
    bool needsParent = Level > 1 && Turn < 1;
    if (needsParent && ParentBuffID < 0)
        report.Mistake(fmt::format("has level {} and no parent, so nobody is offered it", Level));
}

} // namespace game
