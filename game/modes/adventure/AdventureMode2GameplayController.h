#pragma once
#include "game/modes/campaign/CampaignGameController.h"

namespace game {

struct AdventureConfig;
struct AdventureV2EndgameModel;
struct ChallengeAdventureConfig;

/// Plays a challenge: a campaign run against the clock, with locked skills, debuffs and stronger monsters, which ends
/// with a place in the challenge's ranking. Leaving it reports nothing.
class AdventureMode2GameplayController : public CampaignGameController {
public:
    static constexpr int noRank = -1;

    REFLECT_DERIVED(AdventureMode2GameplayController, CampaignGameController)

    int Rank = noRank; // after this run's report

    /// Whether a challenge is selected.
    static bool ValidateData() { return Config(); }

    void ChangeState(GameStates nextState) override;
    void ForceExit() override;
    /// Also locks the skills and debuffs the hero: on every floor, and after a revive, which makes a new hero.
    void OpenInGameWindow(bool clearInfo, TypeModeGame mode) override;
    void OpenGameResultWindow(RunResult result) override;
    engine::Task<engine::Ref<AttackableUnit>> CreateMonster(int monsterId, unsigned monsterLevel, glm::vec3 spawnPoint,
                                                            glm::quat rotation, bool isGodMod) override;

protected:
    void InitializeDungeonBuffPool() override;
    void OnUpdate() override;
    engine::Task<> SubmitGameResultAsync(int highestFloor, bool isWin) override;
    engine::Task<> SubmitNewGameAsync() override;
    void RestartRun() override { Retry(); }
    void GameResultBackToHomeClicked() override { Start(GoHome()); }

private:
    static const ChallengeAdventureConfig* Config();
    bool IsOutOfTime() const;
    void LockSpell(AttackableUnit& hero);
    engine::Task<> ReportAndRank(bool isWin);
    engine::Task<> GoHome();

    std::shared_ptr<AdventureV2EndgameModel> endgameModel; // of this run's report
    std::shared_ptr<const AdventureConfig> adventureConfig;
};

} // namespace game
