#pragma once
#include "engine/data/OrderedMap.h"
#include "game/core/SingletonScriptableObject.h"

namespace game {

/// What the player has gained in the current adventure, for the screen behind it. Emptied when the next one starts.
class ScriptableAdventurePlayHistory : public SingletonScriptableObject<ScriptableAdventurePlayHistory> {
public:
    using Rewards = engine::OrderedMap<int, int>; // amounts by content id
    REFLECT(ScriptableAdventurePlayHistory)

    Rewards collectedRewardedGameItem;
    Rewards collectedRewardedEquipments;

    void AddGameItem(const Rewards& rewardItems) { Add(collectedRewardedGameItem, rewardItems); }
    void AddEquip(const Rewards& rewardEquip) { Add(collectedRewardedEquipments, rewardEquip); }

    // Different ones
    int GetGameItemCount() const { return static_cast<int>(collectedRewardedGameItem.size()); }
    int GetEquipCount() const { return static_cast<int>(collectedRewardedEquipments.size()); }

private:
    static void Add(Rewards& collected, const Rewards& gained) {
        for (auto& [id, amount] : gained) collected[id] += amount;
    }
};

} // namespace game
