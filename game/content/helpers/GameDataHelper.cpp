#include "game/content/helpers/GameDataHelper.h"

#include "game/content/ContentManager.h"
#include "game/core/events/APIEventManager.h"

namespace game {

std::vector<UpStatFLoat> GameDataHelper::GetStats(std::span<const int> ids, std::span<const float> values) {
    std::vector<UpStatFLoat> stats;
    for (std::size_t i = 0; i < std::min(ids.size(), values.size()); i++) stats.push_back({ids[i], values[i]});
    return stats;
}

engine::OrderedMap<const GameItem*, int> GameDataHelper::GetConsumeUpgade(std::span<const int> ids,
                                                                          std::span<const int> counts) {
    engine::OrderedMap<const GameItem*, int> items;
    for (std::size_t i = 0; i < std::min(ids.size(), counts.size()); i++) {
        const GameItem* item = ContentManager::Instance()->GetGameItem(ids[i]);
        if (!item) continue;
        if (items.contains(item)) throw ContentError(fmt::format("an upgrade takes item {} twice", ids[i]));
        items[item] = counts[i];
    }
    return items;
}

void GameDataHelper::UpgradebleSuccess() {
    APIEventManager::Dispatcher().PostEvent(EventID::UserInventoryItemUpdate);
}

} // namespace game
