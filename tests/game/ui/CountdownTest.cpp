/*
 * Checks timers that belong to a screen, and the filter of a number field. The countdown follows
 * the clock even while its screen is hidden, but reports its end only once the screen is shown.
 * The refresher calls the screen's Fetch, which notes the second of each call, so the list of
 * times shows the pauses between them. The rig moves time forward, and flags on the screen decide
 * whether a fetch fails or asks for another.
 */
#include "game/ui/widgets/Countdown.h"

#include "engine/core/Time.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Screen.h"
#include "engine/ui/UiRect.h"
#include "game/backend/core/Refresher.h"
#include "game/ui/widgets/DecimalNumberValidator.h"
#include "tests/game/ui/ScreenRig.h"

using namespace engine;
using namespace game;

namespace {

struct TimedScreen : Component {
    Countdown countdown{*this};
    Refresher refresher{*this, [this] { return Fetch(); }};

    Task<> Fetch() {
        // Adding a half before the cast rounds to the nearest second, so that small delays from
        // the frames don't matter.
        fetchTimes.push_back(static_cast<int>(Time::UnscaledNow() - began + 0.5));
        if (isServerDown) throw std::runtime_error("the server is down");
        // Asks while this very fetch is still running. The request must not be lost, nor start at
        // once.
        if (asksAgain) refresher.Request();
        co_return;
    }

    double began = Time::UnscaledNow();
    std::vector<int> fetchTimes; // seconds
    bool isServerDown = false;
    bool asksAgain = false;
};

struct ScreenTimers : ScreenRig, testing::Test {
    // The rig is a base class and therefore ready before this member creates its object.
    TimedScreen& screen = SceneObject::Create("screen").AddComponent<TimedScreen>();
};

TEST_F(ScreenTimers, ACountdownFollowsTheClockAndEndsOnceWhileItsScreenIsShown) {
    std::string shown;
    int ends = 0;
    // 7,509 seconds are 2 * 3600 + 5 * 60 + 9, hence 02:05:09. The text is there before time has
    // passed, as starting already reports what is left.
    screen.countdown.Start(
        Countdown::In(7'509), [&](std::int64_t left) { shown = Countdown::Clock(left); }, [&] { ++ends; });
    EXPECT_EQ(shown, "02:05:09");
    play.Run(2);
    EXPECT_EQ(shown, "02:05:07");

    screen.GetObject().SetActive(false);
    // Takes the clock past the remaining time while the screen is hidden, so the end is due but
    // has to wait.
    play.Pass(27);
    play.Run(0.1);
    EXPECT_EQ(ends, 0);
    screen.GetObject().SetActive(true);
    // Long enough for several ticks after the end, which must still be reported just once.
    play.Run(2);
    EXPECT_EQ(shown, "00:00:00");
    EXPECT_EQ(ends, 1);
}

TEST_F(ScreenTimers, AFailedRefreshPausesLongerEachTimeAndIsShownOnce) {
    screen.isServerDown = true;
    screen.refresher.Request();
    play.Run(1);
    // A request during the pause neither starts a fetch nor shortens the pause: there is none at
    // second 1.
    screen.refresher.Request();
    play.Run(140);
    EXPECT_EQ(play.FindAll("ConfirmPopup").size(), 1u);
    screen.isServerDown = false;
    play.Run(120);
    // The pauses are 5, 10, 20, 40, 60 and 60 seconds: doubled after each failure up to a minute.
    // The fetch at 195 succeeds, and although the test runs on to 261 there is none at 255.
    EXPECT_EQ(screen.fetchTimes, (std::vector{0, 5, 15, 35, 75, 135, 195}));
}

TEST_F(ScreenTimers, RefreshesAreASecondApartAndWaitForTheScreen) {
    screen.asksAgain = true;
    screen.refresher.Request();
    play.Run(2.5);
    screen.GetObject().SetActive(false);
    play.Run(5);
    // The next fetch would be due at second 3, but the screen is hidden by then.
    EXPECT_EQ(screen.fetchTimes, (std::vector{0, 1, 2}));
}

TEST(DecimalNumberValidator, TakesNumbersAndOneSeparator) {
    ScreenRig rig;
    UiRect& rect = UiRect::Create("amount", Screen::Create("form").GetObject());
    rect.Pin({0.5f, 0.5f}, {0, 0}, {600, 100});
    auto& field = rect.GetObject().AddComponent<InputField>();
    rect.GetObject().AddComponent<DecimalNumberValidator>();
    rig.play.Type("amount", "3,x5.-7");
    // The comma counts as the separator and becomes a point. The letter, the second separator and
    // the minus sign are dropped.
    EXPECT_EQ(field.GetText(), "3.57");
}

} // namespace
