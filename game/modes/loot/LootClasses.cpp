#include "engine/assets/Classes.h"
#include "engine/view/Billboard.h"
#include "game/modes/loot/DropViews.h"
#include "game/modes/loot/ForestDealer.h"
#include "game/modes/loot/LootSystem.h"

namespace game {

void AddLootClasses(engine::Classes& classes) {
    classes.Add<CoinDropView>();
    classes.Add<EquipDropView>();
    classes.Add<ForesetDealerView>();
    classes.Add<HeartDropView>();
    classes.Add<ItemDropView>();
    classes.Add<LootSystem>();
}

} // namespace game
