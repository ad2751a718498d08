#pragma once
#include "engine/core/Component.h"
#include "engine/data/Reflect.h"
#include "game/content/RewardData.h"

#include <glm/vec3.hpp>
#include <memory>
#include <vector>

namespace game {

class BaseDropControl;
class BaseDropView;
class CoinDropControl;
class ForesetDealerView;
class ForestDealder;
struct DealerDrop;
struct DealerItem;
struct DropData;

/// Spreads the loot that the server has planned for a run over the dying monsters, and keeps what the hero has
/// collected on all floors so far.
class LootSystem : public engine::Component {
public:
    static constexpr int coinId = 401002;

    engine::Ref<BaseDropView> coinDropView, heartDropView, equipDropView, itemDropView; // templates
    engine::Ref<ForesetDealerView> forestDealerViewPrefab;
    REFLECT(LootSystem, coinDropView, heartDropView, equipDropView, itemDropView, forestDealerViewPrefab)

    /// None outside a battle, and in a mode without loot.
    static LootSystem* OfRun();

    std::vector<RewardGameItemData> CollectedGameItemDatas; // one entry for each item, in the order first collected
    std::vector<RewardEquipmentData> CollectedEquipDatas;

    // Those of the current floor; none where it has no such loot.
    std::shared_ptr<game::CoinDropControl> CoinDropControl;
    std::shared_ptr<BaseDropControl> HeartDropControl, EquipDropControl, ItemDropControl;
    std::shared_ptr<ForestDealder> ForestDealer;

    /// At each floor. With `isRetry`, on the first floor of a run, it forgets what was collected and reads the plan
    /// anew.
    void Init(bool isRetry);
    /// Removes the last floor's pickups.
    void Reset(bool isRetry);
    /// A monster has died here: drops hearts, coins, equipment and items, in this order.
    void DropAll(const glm::vec3& position);
    /// The floor is cleared: claims coins, equipment and items. Hearts claim themselves.
    void ClaimAll();

    void SetCollectGameItem(const RewardGameItemData& stack);
    int GetTotalCoinClaim() const;

    /// Rolls the dealer's wheel without showing it.
    void GetForesetDealer();
    void OpenForestDealerSpinWheel();
    /// Shows or hides the dealer's stand, which is made at the first call.
    ForesetDealerView& ActiveForestDealerView(bool isActive);

    void OnCreated() override;

private:
    void PlanDealer(int floor);
    /// The floor is cleared: the dealer stands beside the way to the gate, if the server has sent one.
    void ShowDealer();
    void GetDealerLister(const DealerItem& prize);

    std::shared_ptr<DropData> plan;   // none before the server's record was read
    DealerDrop* dealerDrop = nullptr; // of the current floor, in the plan
    engine::Ref<ForesetDealerView> forestDealerView;
    bool IsInitData = false;
};

} // namespace game
