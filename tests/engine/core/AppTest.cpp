/*
 * Checks that several App instances can live in one process: which of them is current, that their
 * clocks run apart, and that a waiting task ends before its app is gone.
 */
#include "engine/core/App.h"
#include "engine/core/Inbox.h"
#include "engine/core/Loop.h"
#include "engine/core/Task.h"
#include "engine/core/Time.h"

using namespace engine;

namespace {

TEST(App, SeveralMayEndInAnyOrder) {
    auto server = std::make_unique<App>();
    auto player = std::make_unique<App>();
    // The older app goes first, and the newer one must stay current.
    server.reset();
    EXPECT_EQ(&App::Current(), player.get());
    player.reset();
    EXPECT_FALSE(App::IsRunning());
}

TEST(App, SeveralAreSteppedInTurnOnTheirOwnClocks) {
    App server{{.virtualTime = true}};
    App player{{.virtualTime = true}};
    App* seen = nullptr;
    double passed = 0;
    Watched listener;
    server.GetLoop().onTweens.Add(&listener, [&] {
        seen = &App::Current();
        passed = Time::Now();
    });
    // Running a loop makes its app the current one, so the listener sees the server at 2 seconds,
    // while Time::Now() after the player's turn reads 1.
    server.GetLoop().Run(2);
    player.GetLoop().Run(1);
    EXPECT_EQ(seen, &server);
    EXPECT_NEAR(passed, 2, 1e-6);
    EXPECT_EQ(&App::Current(), &player);
    EXPECT_NEAR(Time::Now(), 1, 1e-6);
}

TEST(App, AnAnswerThatComesTooLateEndsWhoWaitsForItWhileTheAppIsStillThere) {
    bool wasCancelledInApp = false;
    {
        App app{{.virtualTime = true}};
        Completion<> answer;
        Start(Launch([&, result = answer.Result()]() -> Task<> {
            try {
                co_await result;
            } catch (const Cancelled&) {
                wasCancelledInApp = App::IsRunning();
            }
        }));
        // No frame follows, so the answer is still in the inbox when the app ends. The task must
        // get its Cancelled while App::IsRunning() still holds.
        app.GetInbox().Post([answer] { answer.Set(); });
    }
    EXPECT_TRUE(wasCancelledInApp);
}

} // namespace
