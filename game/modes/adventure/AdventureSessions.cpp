#include "game/modes/adventure/AdventureSessions.h"

#include "engine/ui/Button.h"
#include "game/backend/core/APIManager.h"
#include "game/content/ContentManager.h"
#include "game/content/DungeonProgress.h"
#include "game/content/helpers/AdventureHelper.h"
#include "game/content/rows/AdventureConfig.h"
#include "game/content/rows/DungeonConfig.h"
#include "game/content/rows/DungeonRewardConfig.h"
#include "game/core/events/APIEventManager.h"
#include "game/core/events/RunEventData.h"
#include "game/session/APIData.h"
#include "game/session/DungeonGameViewModel.h"

namespace game {
namespace {

constexpr int demoDungeon = 2001;

/// Ids and values pair by position.
ScriptableAdventurePlayHistory::Rewards SumById(const std::vector<int>& ids, const std::vector<int>& values) {
    ScriptableAdventurePlayHistory::Rewards sums;
    for (std::size_t i = 0; i < std::min(ids.size(), values.size()); ++i) sums[ids[i]] += values[i];
    return sums;
}

} // namespace

int NormalAdventureSession::UnlockedLevel() const {
    const auto progress = APIManager::Data().GameViewModel->GetDungeonProgress(AdventureConfig->DungeonID);
    return progress ? progress->UnlockedLevel : 1;
}

int NormalAdventureSession::PlaysLeft() const {
    const auto progress = APIManager::Data().GameViewModel->GetDungeonProgress(AdventureConfig->DungeonID);
    return AdventureHelper::CalculateCurrentPlayCount(*AdventureConfig, progress.get());
}

NormalDungeonSession::Rewards NormalAdventureSession::GetRewardAtFloor(int floor) const {
    auto rewards = APIManager::Data().GameViewModel->GetAllDungeonReward(AdventureConfig->DungeonID);
    std::erase_if(rewards, [floor](const auto& reward) { return reward->ModeLevel != floor; });
    return rewards;
}

void AdventureRewardManager::OnCreated() {
    APIEventManager::Dispatcher().RegisterListener(EventID::GameLevelCleared, this,
                                                   &AdventureRewardManager::OnLevelCleared);
}

void AdventureRewardManager::OnStarted() {
    adventurePlayHistory->collectedRewardedGameItem.clear();
    adventurePlayHistory->collectedRewardedEquipments.clear();
}

void AdventureRewardManager::OnLevelCleared() {
    // The floor is reported after this event, so the progress is still that from before it.
    const int floor = adventureSessionState->SelectedFloor();
    const bool isFirst = adventureSession->IsFirstClear(floor);
    for (const auto& row : adventureSession->GetRewardAtFloor(floor)) {
        adventurePlayHistory->AddGameItem(isFirst ? SumById(row->FirstRewards, row->FirstRewardValues)
                                                  : SumById(row->RetryRewards, row->RetryRewardValues));
        const auto& pieces = isFirst ? row->FirstRewardEquipments : row->RetryRewardEquipments;
        const auto& rarities = isFirst ? row->FirstRewardEquipmentValues : row->RetryRewardEquipmentValues;
        for (std::size_t i = 0; i < std::min(pieces.size(), rarities.size()); ++i) {
            adventurePlayHistory->AddEquip(pieces[i], rarities[i]);
        }
    }
}

void AdventureDemov::OnCreated() {
    btnPlayGame->onClick.Add(this, &AdventureDemov::PlayGame);
}

void AdventureDemov::OnStarted() {
    GetObject().SetActive(false);
}

void AdventureDemov::PlayGame() {
    const DungeonConfig* dungeon = ContentManager::Instance()->GetDungeonConfig(demoDungeon);
    if (!dungeon) throw ContentError(fmt::format("There is no dungeon {}", demoDungeon));
    APIManager::Data().GameViewModel->SelectedDungeon = std::make_shared<DungeonConfig>(*dungeon);
    APIEventManager::Dispatcher().PostEvent(
        EventID::PlayGame, PlayGameEventData{GameplayModes::RacingEvent, SceneNameType::Gameplay_Survival});
}

} // namespace game
