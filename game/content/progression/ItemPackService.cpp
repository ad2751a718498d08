#include "game/content/progression/ItemPackService.h"

#include "game/content/ContentManager.h"
#include "game/content/rows/GameItem.h"
#include "game/content/rows/ItemPackData.h"

namespace game {
namespace {

std::vector<ElementItemPack> ElementsOf(const ItemPackDetail& detail) {
    const int amount = detail.ItemAmounts.empty() ? 0 : detail.ItemAmounts.front();
    std::vector<ElementItemPack> elements;
    for (int rarity : detail.ItemRarities) {
        for (int id : detail.ItemIDs) elements.push_back({id, amount, rarity});
    }
    return elements;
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

} // namespace game
