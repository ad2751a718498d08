#pragma once
#include "engine/core/Faults.h"
#include "game/combat/core/NormalGameControllerStates.h"
#include "game/combat/core/units/AttackableUnit.h"
#include "game/core/GameHelper.h"
#include "game/hud/results/GameResultWindow.h"
#include "game/modes/campaign/CampaignGameController.h"
#include "tests/game/flow/GameRig.h"

#include <gtest/gtest.h>

/// The whole game with a member who is ready for a run. A fault anywhere fails the test.
class RunRig : public testing::Test, public GameRig {
public:
    RunRig() {
        play.frameLength = 0.04;
        for (const char* step : {"seed 1", "member", "hero 101001 10", "give 402001 100"}) play.Step(step);
    }
    ~RunRig() override { EXPECT_EQ(faults.Take(), ""); }

    static game::CampaignGameController& Controller() { return *game::CampaignGameController::Current(); }
    static game::NormalDungeonPlayerSession& Player() { return *Controller().dungeonPlayerSession; }
    static game::AttackableUnit& Hero() { return *game::NormalGameControllerStates::Hero(); }
    static game::GameStates State() { return game::NormalGameControllerStates::Current(); }
    static auto Monsters() {
        return Controller().objectManager->FindAllGameObjects(game::GameHelper::PVE_MONSTER_TEAM);
    }

    void WaitFor(game::GameStates state) {
        play.WaitUntil([state] { return State() == state; });
    }
    void Choose(std::string_view button) {
        play.WaitFor(button);
        play.Run(1);
        play.Tap(button);
        play.Run(0.5);
    }
    const game::GameResultWindowProperties& Result() {
        play.WaitFor("btnHome");
        return play.Find("btnHome").GetInParents<game::GameResultWindow>()->Properties();
    }

private:
    engine::FaultWatch faults;
};
