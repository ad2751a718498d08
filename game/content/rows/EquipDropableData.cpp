/*
 * Checks the nested rarity lists of a drop row, item by item.
 */
#include "game/content/rows/EquipDropableData.h"

#include "game/content/ContentCheck.h"
#include "game/content/ContentDataStorage.h"

namespace game {

void EquipDropableData::Check(RowReport& report) const {
    // Stops at the shorter list, so that lists of unequal length are never read past their end.
    for (std::size_t i = 0; i < std::min(Rarities.size(), PercentRarities.size()); i++) {
        if (Rarities[i].size() != PercentRarities[i].size()) {
            report.Mistake(fmt::format("item {} has {} rarities and {} percents for them", i + 1, Rarities[i].size(),
                                       PercentRarities[i].size()));
        }
        for (int rarity : Rarities[i]) {
            report.NeedsRow("Rarities", rarity, "RarityData");
        }
    }
}

} // namespace game
