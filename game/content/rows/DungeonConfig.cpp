#include "game/content/rows/DungeonConfig.h"

#include "game/content/ContentCheck.h"
#include "game/content/ContentDataStorage.h"
#include "game/content/rows/ExperiencePerFloorConfig.h"

namespace game {

void DungeonConfig::Check(RowReport& report) const {
    for (int floor = 1; floor <= FloorNum; floor++) {
        if (report.Storage().DungeonFloorConfigs.Find(DungeonID, floor)) continue;
        report.Mistake(fmt::format("floor {} of {} is missing (DungeonFloorConfigs {})", floor, FloorNum, DungeonID));
    }
    auto isMine = [this](const ExperiencePerFloorConfig* row) { return row->DungeonID == ID; };
    if (PowerUp > 0 && std::ranges::none_of(report.Storage().ExperiencePerFloorConfigs.Rows(), isMine)) {
        report.Mistake("its floors give no experience, because no row of ExperiencePerFloorConfigs names it");
    }
}

} // namespace game
