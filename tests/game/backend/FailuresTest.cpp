#include "game/backend/core/Failures.h"
#include "game/backend/core/ErrorScreens.h"
#include "tests/AppRig.h"

using namespace game;

namespace {

TEST(Failures, AreShownOrLoggedAndCancellationsPass) {
    AppRig rig;
    int popups = 0;
    errorScreens->showConfirm = [&](const ErrorPopup&) { ++popups; };
    engine::Completion<int> answered, refused, cancelled;
    answered.Set(7);
    refused.Fail(std::make_exception_ptr(std::runtime_error("sold out")));
    cancelled.Cancel();

    EXPECT_EQ(Shown(answered.Result()).Result(), 7);
    EXPECT_TRUE(Shown(engine::Task<>()).Result());
    EXPECT_TRUE(Shown(cancelled.Result()).WasCancelled());
    EXPECT_EQ(rig.log, "");

    EXPECT_EQ(Logged(refused.Result()).Result(), std::nullopt);
    EXPECT_EQ(rig.Mistakes(), "sold out\n");
    EXPECT_EQ(popups, 0);
    EXPECT_EQ(Shown(refused.Result()).Result(), std::nullopt);
    EXPECT_EQ(popups, 1);
}

} // namespace
