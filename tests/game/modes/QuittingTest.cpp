#include "engine/core/Faults.h"
#include "game/combat/core/NormalGameControllerStates.h"
#include "game/combat/core/units/AttackableUnit.h"
#include "game/modes/run/GameController.h"
#include "tests/game/flow/GameRig.h"

#include <gtest/gtest.h>

using namespace engine;
using namespace game;

namespace {

/// Closes the program that many seconds into a run whose hero falls at once, and whose server is slow to answer.
void QuitAfter(std::string_view mode, double seconds) {
    SCOPED_TRACE(fmt::format("{} after {} s", mode, seconds));
    GameRig game;
    FaultWatch faults;
    game.play.frameLength = 0.05;
    for (const char* step : {"seed 1", "member", "unlock"}) game.play.Step(step);
    game.play.Step(fmt::format("start {}", mode));
    game.play.WaitUntil([] { return NormalGameControllerStates::Current() != GameStates::None; });
    game.server.Disturb("v2", {.delay = 1.5});

    for (double played = 0; played < seconds; played += 0.25) {
        for (const char* button : {"card1", "btnGiveUp"}) {
            try {
                game.play.Tap(button);
            } catch (const PlayFailure&) { // it isn't offered now
            }
        }
        if (NormalGameControllerStates::Current() == GameStates::WaitForStart) {
            GameController::Instance()->ChangeState(GameStates::Start);
        }
        AttackableUnit* hero = NormalGameControllerStates::Hero();
        if (NormalGameControllerStates::Current() == GameStates::Running && hero && !hero->IsDead()) hero->KillSelf();
        game.play.Run(0.25);
    }
    game.app.GetScenes().NotifyAll([](Component& component) { component.OnAppQuit(); });
    game.play.Run(2);

    const auto reports = std::ranges::count_if(
        game.Requests(), [](const std::string& request) { return request.find("end-game") != std::string::npos; });
    EXPECT_LE(reports, 1);
    if (mode != "challenge") EXPECT_EQ(reports, 1); // a challenge that is left counts for nothing
    EXPECT_TRUE(GameController::Instance()) << "no scene is loaded any more";
    EXPECT_EQ(faults.Take(), "");
}

TEST(Quitting, ARunIsReportedOnceBeforeItsFightAndWhileItsReportIsUnderWay) {
    QuitAfter("campaign", 0);
    QuitAfter("campaign", 4.5);
}

// A long one: all_tests --gtest_also_run_disabled_tests --gtest_filter='Quitting*'
TEST(Quitting, DISABLED_TheSameHoldsInEveryModeAtEveryMoment) {
    for (const char* mode : {"campaign", "tower", "challenge", "race", "survival", "guildboss", "worldboss"}) {
        for (int seconds = 0; seconds <= 12; ++seconds) QuitAfter(mode, seconds);
    }
}

} // namespace
