/*
 * Expands pack rows into lists of possible contents, and into a sentence for the player.
 * GetItemPack fills both element lists through ElementsOf, while Contents reads the row itself and
 * describes the gear alone if there is any. Both find the pack by an item's IdPackageItem, and a
 * missing row gives an empty result.
 */
#include "game/content/progression/ItemPackService.h"

#include "game/content/ContentManager.h"
#include "game/content/rows/GameItem.h"
#include "game/content/rows/ItemPackData.h"
#include "game/content/rows/RarityData.h"

namespace game {
namespace {

// Pairs each rarity with each id, so 2 rarities and 3 ids make 6 elements. They all share the
// first amount, or 0 if none is listed.
std::vector<ElementItemPack> ElementsOf(const ItemPackDetail& detail) {
    const int amount = detail.ItemAmounts.empty() ? 0 : detail.ItemAmounts.front();
    std::vector<ElementItemPack> elements;
    for (int rarity : detail.ItemRarities) {
        for (int id : detail.ItemIDs) elements.push_back({id, amount, rarity});
    }
    return elements;
}

// Needs at least one name, as it reads the last one first. Three names become "A, B or C", and a
// single one stays as it is.
std::string EitherOf(std::vector<std::string> names) {
    const std::string last = names.back();
    names.pop_back();
    return names.empty() ? last : fmt::format("{} or {}", fmt::join(names, ", "), last);
}

} // namespace

std::optional<ItemPack> ItemPackService::GetItemPack(int id) {
    const ItemPackData* row = ContentManager::Instance()->Storage.ItemPackDatas.Find(id);
    if (!row) return {};
    return ItemPack{row, ElementsOf(row->EquipDetail), ElementsOf(row->GameItemDetail)};
}

std::optional<ItemPack> ItemPackService::GetItemPack(const GameItem* item) {
    return item ? GetItemPack(item->IdPackageItem) : std::nullopt;
}

std::string ItemPackService::Contents(const GameItem& item) {
    const ContentDataStorage& rows = ContentManager::Instance()->Storage;
    const ItemPackData* pack = rows.ItemPackDatas.Find(item.IdPackageItem);
    if (!pack) return "";
    std::vector<std::string> names;
    if (const ItemPackDetail& gear = pack->EquipDetail; !gear.ItemIDs.empty()) {
        for (int rarity : gear.ItemRarities) names.push_back(rows.RarityData.Find(rarity)->Name);
        return fmt::format("Holds one of {} {} pieces of gear.", gear.ItemIDs.size(), EitherOf(names));
    }
    for (int id : pack->GameItemDetail.ItemIDs) names.push_back(rows.GameItemConfig.Find(id)->Name);
    return fmt::format("Holds {} of one kind: {}.", pack->GameItemDetail.ItemAmounts.at(0), EitherOf(names));
}

} // namespace game
