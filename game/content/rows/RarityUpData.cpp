#include "game/content/rows/RarityUpData.h"

#include "game/content/ContentCheck.h"
#include "game/content/ContentDataStorage.h"
#include "game/content/TableInfo.h"

namespace game {

void RarityUpData::Check(RowReport& report) const {
    const auto& rarities = IsNFTRarity ? report.Storage().RarityNFTData : report.Storage().RarityData;
    if (rarities.Has(RarityID)) return;
    report.Mistake(fmt::format("RarityID names {}, which {} doesn't have", RarityID, rarities.Info().name));
}

} // namespace game
