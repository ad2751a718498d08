#pragma once
#include "engine/data/OrderedMap.h"
#include "game/core/SingletonScriptableObject.h"

#include <utility>
#include <vector>

namespace game {

/// What the player has gained in the current adventure, for the screen behind it. Emptied when the next one starts.
class ScriptableAdventurePlayHistory : public SingletonScriptableObject<ScriptableAdventurePlayHistory> {
public:
    using Rewards = engine::OrderedMap<int, int>; // amounts by content id
    REFLECT(ScriptableAdventurePlayHistory)

    Rewards collectedRewardedGameItem;
    std::vector<std::pair<int, int>> collectedRewardedEquipments; // content id and rarity of each piece

    void AddGameItem(const Rewards& rewardItems) {
        for (auto& [id, amount] : rewardItems) collectedRewardedGameItem[id] += amount;
    }
    void AddEquip(int id, int rarity) { collectedRewardedEquipments.emplace_back(id, rarity); }

    int GetGameItemCount() const { return static_cast<int>(collectedRewardedGameItem.size()); } // different ones
    int GetEquipCount() const { return static_cast<int>(collectedRewardedEquipments.size()); }
};

} // namespace game
