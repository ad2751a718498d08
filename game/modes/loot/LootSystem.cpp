#include "game/modes/loot/LootSystem.h"

#include "engine/assets/Instantiate.h"
#include "game/backend/core/APIManager.h"
#include "game/combat/core/units/AttackableUnit.h"
#include "game/content/levels/MapBuiltData.h"
#include "game/content/rows/GameItem.h"
#include "game/core/UINameType.h"
#include "game/hud/BattleWindowProperties.h"
#include "game/modes/campaign/CampaignGameController.h"
#include "game/modes/loot/DropControls.h"
#include "game/modes/loot/DropViews.h"
#include "game/modes/loot/ForestDealer.h"
#include "game/modes/loot/LootSystemService.h"
#include "game/session/APIData.h"
#include "game/session/DungeonGameViewModel.h"
#include "game/ui/SpecialExtensionUI.h"

using namespace engine;

namespace game {
namespace {

constexpr int dealerOfRuns = 1;
constexpr int coinPrize = 11; // the dealer's id for coins

template <class Record>
std::vector<Record> RecordsOfFloor(std::vector<Record> records, int floor) {
    std::erase_if(records, [floor](const Record& record) { return record.floor != floor; });
    return records;
}

/// Several records of one floor add up.
std::shared_ptr<CoinDropableServer> CoinsOf(const std::vector<CoinDrop>& records) {
    auto coins = std::make_shared<CoinDropableServer>();
    for (const CoinDrop& record : records) {
        coins->coinDrop.amount += record.amount;
        coins->coinDrop.drop_number += record.drop_number;
    }
    return coins;
}

} // namespace

LootSystem* LootSystem::OfRun() {
    return GameController::Instance() ? GameController::Instance()->lootSystem.Get() : nullptr;
}

void LootSystem::Init(bool isRetry) {
    const CampaignGameController* controller = CampaignGameController::Current();
    if (!controller) return;
    Reset(isRetry);

    const int dungeon = controller->dungeonSessionState->DungeonID();
    if (!std::exchange(IsInitData, true) || isRetry) {
        if (auto run = APIManager::Data().GameViewModel->GetNewGameModelByFloor(dungeon)) plan = {run, &run->data};
    }

    const int floor = controller->dungeonPlayerSession->CurrentDungeonFloor;
    const int totalMob = GameController::BuiltMapData()->LevelSceneData->CountEnemy();
    auto control = [totalMob]<class Control>(std::shared_ptr<Control>& made, auto dropable, Ref<BaseDropView> view) {
        dropable->InitTotalMob(totalMob);
        made = std::make_shared<Control>(dropable, view, GameController::LocalPlayer());
    };
    const DropData none;
    const DropData& drops = plan ? *plan : none;
    if (auto coins = RecordsOfFloor(drops.coin_drop, floor); !coins.empty()) {
        control(CoinDropControl, CoinsOf(coins), coinDropView);
    }
    if (auto items = RecordsOfFloor(drops.item_drop, floor); !items.empty()) {
        control(ItemDropControl, std::make_shared<ItemDropableServer>(items), itemDropView);
    }
    if (auto pieces = RecordsOfFloor(drops.equipment_drop, floor); !pieces.empty()) {
        control(EquipDropControl, std::make_shared<EquipDropableServer>(pieces), equipDropView);
    }
    if (auto hearts = lootSystemService->GetHeartDropable(dungeon)) control(HeartDropControl, hearts, heartDropView);

    ForestDealer = lootSystemService->GetForestDealer(dealerOfRuns);
    ForestDealer->OnGetDealer.Clear();
    ForestDealer->OnGetDealer.Add(this, &LootSystem::GetDealerLister);
}

void LootSystem::Reset(bool isRetry) {
    auto drop = [](auto& control) {
        if (control) std::exchange(control, nullptr)->Reset();
    };
    drop(CoinDropControl);
    drop(HeartDropControl);
    drop(EquipDropControl);
    drop(ItemDropControl);
    if (!isRetry) return;
    CollectedEquipDatas.clear();
    CollectedGameItemDatas.clear();
}

void LootSystem::DropAll(const glm::vec3& position) {
    if (HeartDropControl) HeartDropControl->Drop(position);
    if (CoinDropControl) CoinDropControl->Drop(position);
    if (EquipDropControl) EquipDropControl->Drop(position);
    if (ItemDropControl) ItemDropControl->Drop(position);
}

void LootSystem::ClaimAll() {
    if (CoinDropControl) CoinDropControl->Claim();
    if (EquipDropControl) EquipDropControl->Claim();
    if (ItemDropControl) ItemDropControl->Claim();
}

void LootSystem::SetCollectGameItem(const RewardGameItemData& stack) {
    auto held = std::ranges::find(CollectedGameItemDatas, stack.item, &RewardGameItemData::item);
    if (held == CollectedGameItemDatas.end()) {
        CollectedGameItemDatas.push_back(stack);
    } else {
        held->count += stack.count;
    }
}

int LootSystem::GetTotalCoinClaim() const {
    auto coins = std::ranges::find(CollectedGameItemDatas, coinId, [](const auto& stack) { return stack.item->ID; });
    return coins == CollectedGameItemDatas.end() ? 0 : coins->count;
}

void LootSystem::GetDealerLister(const DealerItem& prize) {
    if (prize.ItemId == coinPrize && CoinDropControl) CoinDropControl->AddTotal(prize.Amount);
}

void LootSystem::GetForesetDealer() {
    if (ForestDealer) ForestDealer->GetDealer();
}

void LootSystem::OpenForestDealerSpinWheel() {
    auto wheel = std::make_shared<ForestDealerSpinWheelWindowProperties>();
    wheel->spinTurn = 1;
    wheel->forestDealer = ForestDealer;
    SpecialExtensionUI::ShowAfWindow(UINameType::ForestDealerSpinWheelWindow, wheel);
}

ForesetDealerView& LootSystem::ActiveForestDealerView(bool isActive) {
    if (!forestDealerView) forestDealerView = &Instantiate(*forestDealerViewPrefab);
    forestDealerView->Active(isActive);
    return *forestDealerView;
}

} // namespace game
