#include "game/modes/loot/Dropables.h"

#include "engine/core/Log.h"
#include "engine/core/Random.h"
#include "game/content/ContentManager.h"
#include "game/content/rows/CoinDropableData.h"
#include "game/content/rows/EquipDropableData.h"
#include "game/content/rows/HeartDropableData.h"
#include "game/content/rows/ItemDropableData.h"
#include "game/core/GameHelper.h"
#include "game/modes/campaign/CampaignGameController.h"

#include <charconv>

using namespace engine;

namespace game {
namespace {

constexpr double plannedDropChance = 0.5;
constexpr int commonRarity = 1;

int CurrentFloor() {
    const CampaignGameController* controller = CampaignGameController::Current();
    return controller ? controller->dungeonPlayerSession->CurrentDungeonFloor : 0;
}

/// Each entry gets a roll of its own, and the first that succeeds counts. `entries` when none does.
std::size_t RollEntry(std::size_t entries, const std::vector<int>& percents) {
    for (std::size_t entry = 0; entry < std::min(entries, percents.size()); ++entry) {
        if (Random::Chance(percents[entry] / 100.0)) return entry;
    }
    return entries;
}

int SumOfLimits(std::size_t entries, const std::vector<int>& limits) {
    return std::accumulate(limits.begin(), limits.begin() + std::min(std::ssize(limits), std::ptrdiff_t(entries)), 0);
}

std::optional<int> ParseItemId(const std::string& text) {
    int id = 0;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), id);
    return error == std::errc() && end == text.data() + text.size() ? std::optional(id) : std::nullopt;
}

} // namespace

void ILevelDropable::Claim() const {
    if (OnClaim) OnClaim();
}

void ILevelDropable::Announce(int count, const DropPayload& payload) const {
    if (OnDrop) OnDrop(count, payload);
}

void ICoinDropable::Spread(int pickups, int totalMob) {
    TotalMob = totalMob;
    ActualDropAmount = pickups;
    DropCount = totalMob > 0 ? (pickups + totalMob - 1) / totalMob : 0;
    CurDropAmount = 0;
}

void ICoinDropable::Drop() {
    if (!CanDrop()) return;
    Announce(std::max(0, std::min(DropCount, ActualDropAmount - CurDropAmount * DropCount)));
    ++CurDropAmount;
}

void CoinDropable::InitTotalMob(int totalMob) {
    Spread(Data.CoinDropNumber + Random::Range(-Data.CoinDropOffset, Data.CoinDropOffset), totalMob);
    const float extra = Random::Range(0.0f, Data.CoinAmountOffset / 100) * static_cast<float>(Data.CoinAmount);
    const int rolled = Data.CoinAmount + static_cast<int>(extra);
    TotalCoin = rolled < Data.CoinAmountMin ? Data.CoinAmountMin : std::min(rolled, Data.CoinAmountMax);
}

void CoinDropableServer::InitTotalMob(int totalMob) {
    Spread(coinDrop.drop_number, totalMob);
    TotalCoin = coinDrop.amount;
}

bool EquipDropable::CanDrop() {
    const int floor = CurrentFloor();
    chosen = RollEntry(Data.ItemIds.size(), Data.DropPercents);
    bool isItsFloor = floor >= Data.MinLevelDrop;
    if (Data.IsFirstTimeArchive && floor >= Data.LevelFirstTimeArchive) {
        chosen = 0;
        isItsFloor = floor == Data.LevelFirstTimeArchive;
    }
    // At the limit one more piece still drops.
    return chosen < Data.ItemIds.size() && isItsFloor &&
           CurDropAmount <= SumOfLimits(Data.ItemIds.size(), Data.LimitAmounts);
}

int EquipDropable::GetRarity() const {
    if (chosen >= Data.Rarities.size() || chosen >= Data.PercentRarities.size()) return commonRarity;
    const std::vector<float> weights(Data.PercentRarities[chosen].begin(), Data.PercentRarities[chosen].end());
    const int index = GameHelper::ChooseRandom(weights);
    return index >= 0 && index < std::ssize(Data.Rarities[chosen]) ? Data.Rarities[chosen][index] : commonRarity;
}

void EquipDropable::Drop() {
    if (!CanDrop()) return;
    Announce(1, RewardEquipmentData{ContentManager::Instance()->GetEquipmentData(Data.ItemIds[chosen]), GetRarity()});
    ++CurDropAmount;
}

bool ItemDropable::CanDrop() {
    chosen = RollEntry(Data.ItemIds.size(), Data.DropPercents);
    return CurrentFloor() >= Data.MinLevelDrop && chosen < Data.ItemIds.size() &&
           CurDropAmount < SumOfLimits(Data.ItemIds.size(), Data.LimitAmounts);
}

void ItemDropable::Drop() {
    if (!CanDrop()) return;
    const int left = SumOfLimits(Data.ItemIds.size(), Data.LimitAmounts) - CurDropAmount;
    const int amount = std::min(Random::Range(Data.Min, Data.Max + 1), left);
    Announce(1, RewardGameItemData{ContentManager::Instance()->GetGameItem(Data.ItemIds[chosen]), amount});
    CurDropAmount += amount;
}

void HeartDropable::InitData(const HeartDropableData& row) {
    Data = &row;
    CurDropAmount = 0;
}

bool HeartDropable::CanDrop() {
    return Random::Chance(Data->DropPercent) && CurDropAmount < Data->LimitAmount;
}

void HeartDropable::Drop() {
    if (!CanDrop()) return;
    Announce(1);
    ++CurDropAmount;
}

void PlannedDropable::InitTotalMob(int totalMob) {
    TotalMob = totalMob;
    DropCount = 0;
    CurDrop = 0;
}

bool PlannedDropable::CanDrop() {
    return Random::Chance(plannedDropChance) && CurDrop < records.size();
}

void PlannedDropable::Drop() {
    if (++DropCount == TotalMob) {
        while (CurDrop < records.size()) Announce(1, records[CurDrop++]);
    }
    if (CanDrop()) Announce(1, records[CurDrop++]);
}

ItemDropableServer::ItemDropableServer(const std::vector<ItemDrop>& itemDrops) {
    for (const ItemDrop& drop : itemDrops) {
        const auto id = ParseItemId(drop.item_id);
        records.emplace_back(
            RewardGameItemData{id ? ContentManager::Instance()->GetGameItem(*id) : nullptr, drop.amount});
    }
}

EquipDropableServer::EquipDropableServer(const std::vector<EquipmentDrop>& equipDrops) {
    for (const EquipmentDrop& drop : equipDrops) {
        const auto id = ParseItemId(drop.item_id);
        if (!id) Log::Error("The equipment id \"{}\" of a drop is no number", drop.item_id);
        const EquipmentData* row = id ? ContentManager::Instance()->GetEquipmentData(*id) : nullptr;
        records.emplace_back(RewardEquipmentData{row, drop.item_rarity});
    }
}

} // namespace game
