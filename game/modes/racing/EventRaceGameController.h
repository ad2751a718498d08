#pragma once
#include "game/modes/campaign/CampaignGameController.h"

namespace game {

/// Plays the racing event: a campaign run with a clock and without revives. The event's ranking takes the highest floor
/// and the time.
class EventRaceGameController : public CampaignGameController {
public:
    REFLECT_DERIVED(EventRaceGameController, CampaignGameController)

    void ChangeState(GameStates nextState) override;
    void LevelCleared(bool result) override;
    void OpenGameResultWindow(RunResult result) override;

protected:
    void OnLocalCharacterDie(AttackableUnit& victim) override;
    engine::Task<> ShowGameSuccess() override;
    engine::Task<> ShowGameOver() override { return FinishRace(); }
    engine::Task<> SubmitGameResultAsync(int highestFloor, bool isWin) override;

private:
    engine::Task<> FinishRace();
};

} // namespace game
