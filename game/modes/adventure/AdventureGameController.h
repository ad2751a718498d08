#pragma once
#include "game/modes/adventure/AdventureSessions.h"
#include "game/modes/run/StarterPicksController.h"

namespace game {

class AdventureSpawnSystem;

/// Plays one floor of a tower: power-ups from the floor's own pool, the fight, the result. The exit gate leads nowhere;
/// the next floor and a replay are new runs, opened with the server and built in this scene.
class AdventureGameController : public StarterPicksController {
public:
    engine::Ref<AdventureSpawnSystem> adventureSpawnSystem;
    engine::Ref<NormalAdventureSessionState> adventureSessionState;
    engine::Ref<NormalAdventureSession> adventureSession;
    engine::Ref<ScriptableAdventurePlayHistory> adventurePlayHistory;
    engine::Ref<ScriptableAdventureLayout1WindowData> adventureLayout1WindowData;
    REFLECT_DERIVED(AdventureGameController, StarterPicksController, adventureSpawnSystem, adventureSessionState,
                    adventureSession, adventurePlayHistory, adventureLayout1WindowData)

    void EndLevel() override {}
    /// Starts the run over on that floor, with a new hero.
    void GotoFloor(int floor) override;
    void LevelCleared(bool result) override;
    void OpenInGameWindow(bool clearInfo, TypeModeGame mode) override;
    void OpenGameResultWindow(RunResult result) override;
    engine::Task<engine::Ref<AttackableUnit>> CreateMonster(int monsterId, unsigned monsterLevel, glm::vec3 spawnPoint,
                                                            glm::quat rotation, bool isSpawnByDie) override;

protected:
    void InitializeDungeonBuffPool() override;
    void InitializeLevelSettings() override;
    std::string GenerateLoadingString() const override;
    std::string LoadingText() const override { return GenerateLoadingString(); }
    engine::Task<> InitializeFloor() override;
    engine::Task<> FinalizingMapBuildProcess() override;
    bool CheckAdBuffModeAvailable(const DailyAdBuffData& adBuff) const override;
    void ChangeStateToWaitForStart() override;
    void ChangeStateToLevelCleared() override { PostLevelCleared(GameplayModes::Adventure); }

    GameStates StarterState() const override { return GameStates::Adventure_SelectStarterBuff; }
    int StarterPicks() const override;
    void ShowStarterPowerUpSelection() override;
    std::vector<int> TakeExcludedBuffs() override { return {}; }
    engine::Task<std::optional<RerollConfigModel>> FindRerollConfig() override;

    void LevelClearedLogic() override;
    engine::Task<> ShowGameSuccess() override;
    engine::Task<> ShowGameOver() override;
    engine::Task<> SubmitGameResultAsync(int highestFloor, bool isWin) override;
    void GameResultRetryClicked() override;
    void GameResultBackToHomeClicked() override;
    void TrackExit() override;

private:
    /// Why the player is led back to the floor window.
    enum class ExitReason { None, MissingResources, NotAvailable };

    void AdventureGameResultNextClicked();
    /// False when the player is being led back, for lack of energy or because the tower is closed.
    bool MayPlayAgain();
    bool CheckIfCurrentFloorIsAvailable() const;
    bool HasPlayResources(int floor) const;
    engine::Task<> PlayFloor(int floor, bool isPlayAgain);
    void ExitToModeScreen(ExitReason reason);
    void ExitWithoutError() { ExitToModeScreen(ExitReason::None); }

    bool isSelectedStarterBuff = false; // the picks of this floor are over
};

} // namespace game
