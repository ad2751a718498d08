#pragma once
#include "game/modes/run/StarterPicksController.h"
#include "game/modes/spawning/SpawnSystems.h"

namespace game {

/// Plays the survival event: one floor whose waves never end. The event's ranking takes the time until the hero falls.
class SurvivalGameController : public StarterPicksController {
public:
    REFLECT_DERIVED(SurvivalGameController, StarterPicksController)

    void ChangeState(GameStates nextState) override;
    void OpenGameResultWindow(RunResult result) override;

protected:
    /// A clear field calls the next wave.
    engine::Task<> CheckIsLevelCleared(engine::CancelToken cancel, bool isForcedDeath) override;
    engine::Task<> ShowGameSuccess() override { return Endgame(); }
    engine::Task<> ShowGameOver() override { return Endgame(); }
    engine::Task<> SubmitGameResultAsync(int highestFloor, bool isWin) override;

private:
    engine::Task<> Endgame();
};

/// Waves without end, stronger step by step, and never more monsters at once than the level's `LimitEnemy`.
class SurvivalSpawnSystem : public CampainSpawnSystem {
public:
    REFLECT_DERIVED(SurvivalSpawnSystem, CampainSpawnSystem)

    /// The fraction by which the monsters of a wave are stronger than their level.
    static float PercentIncrease(int wave);

protected:
    void OnGameStateChanged(GameStates state) override;
    bool IsDelaySpawnFirstWave(const LevelSceneData&) const override { return false; }
    engine::Task<> CreateWave(MapBuiltData map, engine::CancelToken cancel) override;
    engine::Task<> SpawnEnemyByDelayTime(MapBuiltData map) override;
    void OnWaveCreated() override {}
};

} // namespace game
