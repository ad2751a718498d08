#include "game/modes/spawning/SpawnSystems.h"

#include "engine/core/Log.h"
#include "engine/core/Loop.h"
#include "game/combat/core/NormalGameControllerStates.h"
#include "game/combat/core/units/AttackableUnit.h"
#include "game/content/rows/LevelMapConfig.h"
#include "game/core/events/APIEventManager.h"
#include "game/hud/tutorials/TutorialSystem.h"
#include "game/modes/campaign/CampaignGameController.h"

using namespace engine;

namespace game {
namespace {

constexpr double pauseAfterClearing = 1.5; // seconds between the death of what is left and the wave that replaces it

} // namespace

void TimedSpawnSystem::OnCreated() {
    APIEventManager::Dispatcher().RegisterListener(EventID::GameStateChanged, this,
                                                   &TimedSpawnSystem::OnGameStateChanged);
}

void TimedSpawnSystem::CancelTimers() {
    floor.Restart();
    delaySpawnEnemyCancel.Restart();
}

void TimedSpawnSystem::Init() {
    CancelTimers();
    isFirstSpawn = true;
}

void TimedSpawnSystem::OnGameStateChanged(GameStates state) {
    if (state != GameStates::Start || !std::exchange(isFirstSpawn, false) || !mapBuiltData) return;
    const Ref<LevelSceneData>& level = mapBuiltData->LevelSceneData;
    if (level && level->TimeDelay > 0 && !level->IsSpawnByTrigger()) Start(SpawnEnemyByDelayTime(*mapBuiltData));
}

bool TimedSpawnSystem::IsDelaySpawnFirstWave(const LevelSceneData& level) const {
    return PlayerSession().CurrentWave == 0 && !level.IsSpawnByTrigger() && level.TimeSpawn > 0;
}

Task<> TimedSpawnSystem::GenerateFirstTime(MapBuiltData map) {
    mapBuiltData = map;
    if (!map.LevelSceneData->IsSpawnByTrigger()) co_await GenerateLevelMonster(map);
}

Task<> TimedSpawnSystem::GenerateLevelMonster(MapBuiltData map) {
    if (!Controller().AutoCreateMonster()) co_return;
    mapBuiltData = map;
    const CancelToken cancel = floor.Token();
    ++wavesInMaking;
    try {
        if (IsDelaySpawnFirstWave(*map.LevelSceneData)) {
            co_await DelayMs(map.LevelSceneData->TimeSpawn, TimeKind::Scaled, cancel);
        }
        delaySpawnEnemyCancel.Restart();
        co_await CreateWave(map, cancel);
        if (!isFirstSpawn && map.LevelSceneData->TimeDelay > 0) Start(SpawnEnemyByDelayTime(map));
        OnWaveCreated();
    } catch (const std::exception& failure) {
        if (!WasCancelled(failure)) Log::Error("{}", failure.what());
    }
    --wavesInMaking;
}

Task<> TimedSpawnSystem::CreateWave(MapBuiltData map, CancelToken cancel) {
    return Controller().CreateMonsters(map.LevelSceneData->GetSpawnAreaByWave(PlayerSession().CurrentWave),
                                       map.LevelMapConfig->SpawningGroupID, map.DungeonFloorConfig, cancel);
}

Task<> TimedSpawnSystem::SpawnEnemyByDelayTime(MapBuiltData map) {
    const CancelToken cancel = delaySpawnEnemyCancel.Restart();
    co_await DelayMs(map.LevelSceneData->TimeDelay, TimeKind::Scaled, cancel);
    const int wave = PlayerSession().CurrentWave;
    if (!map.LevelSceneData || wave >= map.LevelSceneData->MaxWave() - 1) co_return;

    if (map.LevelSceneData->ClearAllEnemy) {
        const Ref<InGameObject> hero[]{NormalGameControllerStates::Hero()};
        Controller().objectManager->RemoveAllAttackableUnit(hero, false);
        co_await Delay(pauseAfterClearing, TimeKind::Scaled, cancel);
    }
    PlayerSession().CurrentWave = wave + 1;
    Start(GenerateLevelMonster(map));
}

CampaignGameController& CampainSpawnSystem::Controller() const {
    CampaignGameController* controller = CampaignGameController::Current();
    if (!controller) throw Gone();
    return *controller;
}

NormalDungeonPlayerSession& CampainSpawnSystem::PlayerSession() const {
    return *Controller().dungeonPlayerSession;
}

void CampainSpawnSystem::OnWaveCreated() {
    for (int step : {4, 5, 6}) TutorialSystem::Instance().ActiveTut(E_Tutorial::Tutorial2, step);
}

void CampainSpawnSystem::OnDestroyed() {
    Log::Info("remove campaign spawn system");
}

} // namespace game
