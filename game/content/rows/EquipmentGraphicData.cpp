/*
 * Requires the model that GraphicID names to exist as an asset.
 */
#include "game/content/rows/EquipmentGraphicData.h"

#include "game/content/ContentCheck.h"

namespace game {

void EquipmentGraphicData::Check(RowReport& report) const {
    report.NeedsAsset("GraphicID", GetModelName());
}

} // namespace game
