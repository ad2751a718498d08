#include "game/modes/loot/LootSystemService.h"

#include "game/content/ContentManager.h"
#include "game/content/rows/EquipDropableData.h"
#include "game/modes/loot/Dropables.h"
#include "game/modes/loot/ForestDealer.h"

namespace game {
namespace {

const ContentDataStorage& DropTables() {
    return ContentManager::Instance()->Storage;
}

template <class Fits>
std::shared_ptr<EquipDropable> FirstEquipRule(int dungeonId, Fits fits) {
    for (const EquipDropableData* row : DropTables().EquipDropableDatas.Find(dungeonId)) {
        if (fits(*row)) return std::make_shared<EquipDropable>(*row);
    }
    return nullptr;
}

} // namespace

std::shared_ptr<CoinDropable> LootSystemService::GetCoinDropable(int dungeonId, int level, int totalMob) {
    const CoinDropableData* row = DropTables().CoinDropableDatas.Find(dungeonId, level);
    if (!row) return nullptr;
    auto& coins = coinDrops[{dungeonId, level}];
    if (!coins) coins = std::make_shared<CoinDropable>(*row);
    coins->InitTotalMob(totalMob);
    return coins;
}

std::shared_ptr<HeartDropable> LootSystemService::GetHeartDropable(int dungeonId) {
    const HeartDropableData* row = DropTables().HeartDropableDatas.Find(dungeonId);
    if (!row) return nullptr;
    auto& hearts = heartDrops[dungeonId];
    if (!hearts) hearts = std::make_shared<HeartDropable>(*row);
    hearts->InitData(*row);
    return hearts;
}

std::shared_ptr<ForestDealder> LootSystemService::GetForestDealer(int id) {
    const ForestDealerData* row = DropTables().ForestDealerDatas.Find(id);
    if (!row) throw ContentError(fmt::format("There is no forest dealer {}", id));
    auto& dealer = forestDeals[id];
    if (!dealer) dealer = std::make_shared<ForestDealder>(*row);
    return dealer;
}

std::shared_ptr<EquipDropable> LootSystemService::GetEquipDropable(int dungeonId) {
    return FirstEquipRule(dungeonId, [](const EquipDropableData& row) { return !row.IsFirstTimeArchive; });
}

std::shared_ptr<EquipDropable> LootSystemService::GetEquipDropable(int dungeonId, int level) {
    return FirstEquipRule(dungeonId, [level](const EquipDropableData& row) {
        return row.IsFirstTimeArchive && row.LevelFirstTimeArchive == level;
    });
}

std::shared_ptr<ItemDropable> LootSystemService::GetItemDropable(int dungeonId, int floor) {
    const ItemDropableData* row = DropTables().ItemDropableDatas.Find(dungeonId, floor);
    return row ? std::make_shared<ItemDropable>(*row) : nullptr;
}

} // namespace game
