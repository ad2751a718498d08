/*
 * Finds packs that hold nothing at all, and halves that list items without the rarities or amounts
 * that go with them.
 */
#include "game/content/rows/ItemPackData.h"

#include "game/content/ContentCheck.h"

namespace game {
namespace {

void CheckDetail(std::string_view name, const ItemPackDetail& detail, RowReport& report) {
    // A pack may fill just one half; Check reports emptiness only when both are empty.
    if (detail.ItemIDs.empty()) return;
    if (detail.ItemRarities.empty()) report.Mistake(fmt::format("{} has no ItemRarities, so it shows nothing", name));
    if (detail.ItemAmounts.empty()) report.Mistake(fmt::format("{} has no ItemAmounts", name));
}

} // namespace

void ItemPackData::Check(RowReport& report) const {
    if (EquipDetail.ItemIDs.empty() && GameItemDetail.ItemIDs.empty()) report.Mistake("the pack is empty");
    CheckDetail("EquipDetail", EquipDetail, report);
    CheckDetail("GameItemDetail", GameItemDetail, report);
}

} // namespace game
