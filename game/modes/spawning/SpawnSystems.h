#pragma once
#include "engine/core/Cancel.h"
#include "engine/core/Component.h"
#include "engine/core/Task.h"
#include "engine/data/Reflect.h"
#include "game/content/levels/MapBuiltData.h"
#include "game/core/GameStates.h"

#include <optional>

namespace game {

class CampaignGameController;
class NormalDungeonPlayerSession;

/// Decides when the waves of a floor come. The mode controller makes their monsters.
class ISpawnSystem {
public:
    virtual ~ISpawnSystem() = default;

    /// At the start of each floor: ends the timers and the wave in the making of the last one.
    virtual void Init() = 0;
    /// The first wave, unless the floor waits for its trigger.
    virtual engine::Task<> GenerateFirstTime(MapBuiltData map) = 0;
    /// The current wave. A failure is logged and ends there.
    virtual engine::Task<> GenerateLevelMonster(MapBuiltData map) = 0;
    /// Meanwhile a floor without monsters is not cleared.
    virtual bool IsCreatingWave() const = 0;
};

/// Brings the waves as the level's template times them: the first after `TimeSpawn`, and once the fight has begun each
/// further one `TimeDelay` after the one before.
class TimedSpawnSystem : public engine::Component, public ISpawnSystem {
public:
    void Init() override;
    engine::Task<> GenerateFirstTime(MapBuiltData map) override;
    engine::Task<> GenerateLevelMonster(MapBuiltData map) override;
    bool IsCreatingWave() const override { return wavesInMaking > 0; }
    /// Also ends a wave that is being made.
    void CancelTimers();

    void OnCreated() override;
    void OnDisabled() override { CancelTimers(); }

protected:
    virtual CampaignGameController& Controller() const = 0;
    virtual NormalDungeonPlayerSession& PlayerSession() const = 0;
    virtual void OnGameStateChanged(GameStates state);
    /// Makes the monsters of the current wave; `cancel` ends with the floor.
    virtual engine::Task<> CreateWave(MapBuiltData map, engine::CancelToken cancel);
    /// The timer between two waves. A new one, and any new wave, ends the one that runs.
    virtual engine::Task<> SpawnEnemyByDelayTime(MapBuiltData map);
    virtual void OnWaveCreated() {}
    virtual bool IsDelaySpawnFirstWave(const LevelSceneData& level) const;

    engine::CancelSource delaySpawnEnemyCancel; // of the timer between waves
    std::optional<MapBuiltData> mapBuiltData;
    bool isFirstSpawn = true; // until the fight begins, no timer runs

private:
    engine::CancelSource floor;
    int wavesInMaking = 0;
};

/// That of the campaign, whose waves also prompt the battle tutorial.
class CampainSpawnSystem : public TimedSpawnSystem {
public:
    REFLECT(CampainSpawnSystem)

    void OnDestroyed() override;

protected:
    CampaignGameController& Controller() const override;
    NormalDungeonPlayerSession& PlayerSession() const override;
    void OnWaveCreated() override;
};

/// That of the towers.
class AdventureSpawnSystem : public TimedSpawnSystem {
public:
    engine::Ref<CampaignGameController> gameController;
    engine::Ref<NormalDungeonPlayerSession> dungeonPlayerSession;
    REFLECT(AdventureSpawnSystem, gameController, dungeonPlayerSession)

protected:
    CampaignGameController& Controller() const override { return *gameController; }
    NormalDungeonPlayerSession& PlayerSession() const override { return *dungeonPlayerSession; }
};

} // namespace game
