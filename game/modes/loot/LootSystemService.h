#pragma once
#include "engine/core/App.h"

#include <map>
#include <memory>

namespace game {

class CoinDropable;
class EquipDropable;
class ForestDealder;
class HeartDropable;
class ItemDropable;

/// Makes droppables from the content's drop tables; none where a table has no row. Coins, hearts and dealers are made
/// once and shared, and each lookup prepares them anew.
class LootSystemService {
public:
    std::shared_ptr<CoinDropable> GetCoinDropable(int dungeonId, int level, int totalMob);
    std::shared_ptr<HeartDropable> GetHeartDropable(int dungeonId);
    /// Throws for an id without a row.
    std::shared_ptr<ForestDealder> GetForestDealer(int id);
    /// The dungeon's ordinary rule.
    static std::shared_ptr<EquipDropable> GetEquipDropable(int dungeonId);
    /// Its first-time reward of that floor.
    static std::shared_ptr<EquipDropable> GetEquipDropable(int dungeonId, int level);
    static std::shared_ptr<ItemDropable> GetItemDropable(int dungeonId, int floor);

private:
    std::map<std::pair<int, int>, std::shared_ptr<CoinDropable>> coinDrops; // by dungeon and floor
    std::map<int, std::shared_ptr<HeartDropable>> heartDrops;
    std::map<int, std::shared_ptr<ForestDealder>> forestDeals;
};

inline const engine::PerApp<LootSystemService> lootSystemService;

} // namespace game
