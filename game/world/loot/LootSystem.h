#pragma once
#include "engine/core/Component.h"
#include "engine/data/Reflect.h"
#include "game/content/RewardData.h"

#include <glm/vec3.hpp>
#include <vector>

namespace game {

/// Spreads the loot of a run over the dying monsters, and keeps what the hero has collected.
class LootSystem : public engine::Component {
public:
    REFLECT(LootSystem)

    std::vector<RewardGameItemData> CollectedGameItemDatas; // one entry for each item, in the order first collected
    std::vector<RewardEquipmentData> CollectedEquipDatas;

    /// At each floor. With `isRetry`, on the first floor of a run, it forgets what was collected.
    void Init(bool isRetry);
    /// A monster has died here: drops hearts, coins, equipment and items, in this order.
    void DropAll(const glm::vec3& position);
    /// The floor is cleared: claims coins, equipment and items. Hearts stay on the ground.
    void ClaimAll();
};

} // namespace game
