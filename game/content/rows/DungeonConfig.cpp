/*
 * Fills in and checks a dungeon row against other tables. Complete has to run before Check, since
 * it may replace the BuffIDs that Check then looks through. Floors are found by DungeonID, but
 * rewards and experience rows by ID, so the two numbers must not be swapped.
 */
#include "game/content/rows/DungeonConfig.h"

#include "game/content/ContentCheck.h"
#include "game/content/ContentDataStorage.h"
#include "game/content/rows/DungeonBuffConfig.h"
#include "game/content/rows/DungeonRewardConfig.h"
#include "game/content/rows/ExperiencePerFloorConfig.h"

namespace game {

void DungeonConfig::Complete(const ContentDataStorage& storage) {
    // Anything that the row itself listed in BuffIDs is overwritten.
    if (OffersAllBuffs) BuffIDs = DungeonBuffConfig::AllBut(BuffIDsLeftOut, storage);
}

void DungeonConfig::Check(RowReport& report) const {
    // Floors count from 1: a FloorNum of 3 looks up 1, 2 and 3.
    for (int floor = 1; floor <= FloorNum; floor++) {
        if (report.Storage().DungeonFloorConfigs.Find(DungeonID, floor)) continue;
        report.Mistake(fmt::format("floor {} of {} is missing (DungeonFloorConfigs {})", floor, FloorNum, DungeonID));
    }
    for (const DungeonRewardConfig* reward : report.Storage().DungeonRewardConfig.Rows()) {
        const bool isMixed = !reward->FirstRewards.empty() && !reward->FirstRewardEquipments.empty();
        if (!IsListingOnUI || reward->DungeonID != ID || !isMixed) continue;
        report.Mistake(fmt::format("its card can't show reward {}, which has both items and equipment", reward->ID));
    }
    // A run that earns no power-ups can only offer them before the fight.
    if (PowerUp == 0) DungeonBuffConfig::CheckStarterPool("BuffIDs", BuffIDs, report);
    auto isMine = [this](const ExperiencePerFloorConfig* row) { return row->DungeonID == ID; };
    if (PowerUp > 0 && std::ranges::none_of(report.Storage().ExperiencePerFloorConfigs.Rows(), isMine)) {
        report.Mistake("its floors give no experience, because no row of ExperiencePerFloorConfigs names it");
    }
}

} // namespace game
