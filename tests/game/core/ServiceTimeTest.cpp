/*
 * Checks the clock that follows the server, and the calendar helpers around it. The fixture
 * registers Server as the common API; ServiceTime::Refresh asks it for the time, and from that
 * answer on ServiceTime counts by itself. So the tests set the server's time, run the loop until
 * the answer is in, and then move virtual time or the device's date. Conversions that don't ask
 * for the current time are tested without an app.
 */
#include "game/core/time/ServiceTime.h"
#include "engine/core/Loop.h"
#include "engine/core/SceneObject.h"
#include "engine/core/Scenes.h"
#include "engine/core/Time.h"
#include "engine/core/VirtualClock.h"
#include "game/core/FactoryApi.h"
#include "game/core/GameMgr.h"
#include "game/core/ModelApiEvent.h"
#include "game/core/time/ExtensionTime.h"
#include "game/core/time/IServerClock.h"

using namespace game;
using engine::MakeDateTime;

namespace {

/// The game server, as far as it is asked for the time. Far from what the device's clock says.
struct Server : IApi, IServerClock, engine::Watched {
    // Static, because the instance is created through FactoryApi and the tests set its answers
    // without holding it.
    inline static engine::DateTime time;
    inline static bool isDown = false;

    engine::Task<std::int64_t> GetTime() override {
        // The answer takes a frame, so whoever asks must let the loop run before reading the
        // result.
        co_await engine::NextFrame();
        if (isDown) throw std::runtime_error("connection lost");
        co_return TimeUtil::ToTimestampSeconds(time);
    }
};

struct ServiceTimeTest : testing::Test {
    engine::App app{{.virtualTime = true}};

    ServiceTimeTest() {
        FactoryApi::Add<Server>(ApiType::Common);
        // The flag is static and outlives the test that set it, so each test starts by clearing
        // it.
        Server::isDown = false;
    }
    void SetServerTime(engine::DateTime time) {
        Server::time = time;
        Start(ServiceTime::Refresh());
        // Without these frames the answer wouldn't have arrived and the time would still be the
        // old one.
        app.GetLoop().Run(0.1);
    }
};

TEST_F(ServiceTimeTest, RunsOnInRealSecondsWhenTheGameStandsStill) {
    engine::DateTime noon = MakeDateTime(2030, 3, 1, 12);
    SetServerTime(noon);
    // Stops game time, so a clock fed by scaled frame times would stay at noon.
    engine::Time::SetScale(0);
    app.GetLoop().Run(5);
    // The fraction of a second that SetServerTime runs on after the answer doesn't show in the
    // result.
    EXPECT_EQ(ServiceTime::CurrentTime(), noon + std::chrono::seconds(5));
    app.GetLoop().Run(3600, 0.1);
    EXPECT_EQ(ServiceTime::CurrentTime(), noon + std::chrono::seconds(3605));
}

TEST_F(ServiceTimeTest, KeepsUpWhenTheDeviceSleepsAndWhateverDateItIsSetTo) {
    engine::DateTime noon = MakeDateTime(2030, 3, 1, 12);
    SetServerTime(noon);
    auto& clock = static_cast<engine::VirtualClock&>(app.GetClock());
    // An hour passes with no frame run, so summing up frame times would miss it.
    clock.Advance(3600); // without a frame
    // Changes the date but not the time elapsed, so the result stays one hour after noon.
    clock.Set(MakeDateTime(2001, 1, 1));
    EXPECT_EQ(ServiceTime::CurrentTime(), noon + std::chrono::hours(1));
}

TEST_F(ServiceTimeTest, IsReadAgainWhenTheGameComesBackAndGoesOnWithoutTheServer) {
    SetServerTime(MakeDateTime(2030, 3, 1));
    auto& game = engine::SceneObject::Create("Game").AddComponent<GameMgr>();
    Server::time = MakeDateTime(2031, 1, 1);
    // False means that the game comes back. Only a new request can bring the jump to 2031, as
    // hardly any virtual time has passed.
    game.OnAppPaused(false);
    app.GetLoop().Run(0.1);
    EXPECT_EQ(ServiceTime::CurrentTime(), Server::time);

    Server::isDown = true;
    // This refresh fails, and the clock must run on from its last answer instead of stopping or
    // falling back on the device's date.
    game.OnAppPaused(false);
    app.GetLoop().Run(0.1);
    EXPECT_LT(ServiceTime::CurrentTime() - Server::time, std::chrono::seconds(1));
    EXPECT_GE(ServiceTime::CurrentTime(), Server::time);
}

TEST_F(ServiceTimeTest, ASundayBelongsToTheWeekThatItPrecedes) {
    struct Case {
        int today; // of June 2026, in which the 7th is a Sunday
        int firstDay;
    };
    // Saturday the 6th goes back to Monday the 1st, but Sunday the 7th points ahead to Monday the
    // 8th. The late hour of 23:30 shows that the result is cut to midnight.
    for (Case each : {Case{6, 1}, {7, 8}, {8, 8}, {13, 8}, {14, 15}}) {
        SetServerTime(MakeDateTime(2026, 6, each.today, 23, 30));
        EXPECT_EQ(ServiceTime::FirstDayOfWeek(), MakeDateTime(2026, 6, each.firstDay)) << each.today;
        EXPECT_TRUE(ExtensionTime::IsDateInWeek(ServiceTime::FirstDayOfWeek())) << each.today;
        EXPECT_FALSE(ExtensionTime::IsDateInWeek(ServiceTime::NextDayOfWeek())) << each.today;
    }
    SetServerTime(MakeDateTime(2026, 12, 31)); // a Thursday
    EXPECT_TRUE(ExtensionTime::IsDateInWeek(MakeDateTime(2026, 12, 28)));
    EXPECT_FALSE(ExtensionTime::IsDateInWeek(MakeDateTime(2027, 1, 1)));
}

TEST_F(ServiceTimeTest, AnEventRunsThroughItsLastSecond) {
    SetServerTime(MakeDateTime(2030, 3, 1));
    std::int64_t now = ServiceTime::CurrentUnixTime();
    // Start and end are the same second, and both bounds count as inside. One second later
    // IsStarted is false again, so it means running now, not begun at some time.
    ModelApiEvent event{.date_time_start = now, .date_time_end = now};
    EXPECT_TRUE(event.IsStarted() && !event.IsEnded());
    app.GetLoop().Run(1);
    EXPECT_TRUE(!event.IsStarted() && event.IsEnded());
}

TEST_F(ServiceTimeTest, TimeLeftIsAskedFromTheServer) {
    // Sets the server's time without a refresh, so 24 hours can come only from a request that the
    // calculation makes itself.
    Server::time = MakeDateTime(2030, 3, 1);
    auto left = ExtensionTime::CalculateTimeEndWithUtcNow(MakeDateTime(2030, 3, 2));
    app.GetLoop().Run(0.1);
    EXPECT_EQ(left.Result(), std::chrono::hours(24));
    Server::isDown = true;
    left = ExtensionTime::CalculateTimeEndWithUtcNow(MakeDateTime(2030, 3, 2));
    app.GetLoop().Run(0.1);
    // Here a failed request reaches the caller; there is no fallback on the running clock.
    EXPECT_THROW(left.Result(), std::runtime_error);
}

TEST(TimeUtil, RoundsHalvesToEvenAndStaysInTheCalendar) {
    using std::chrono::microseconds;
    // 1500 microseconds are 1.5 milliseconds and 2500 are 2.5; both round to the even 2.
    EXPECT_EQ(TimeUtil::ToTimestamp(engine::DateTime(microseconds(1500))), 2);
    EXPECT_EQ(TimeUtil::ToTimestamp(engine::DateTime(microseconds(2500))), 2);
    EXPECT_EQ(TimeUtil::ToDateTimeFromSeconds(-1), MakeDateTime(1969, 12, 31, 23, 59, 59));
    // Values beyond the calendar are held at its last moment instead of overflowing.
    EXPECT_EQ(TimeUtil::ToDateTimeFromSeconds(INT64_MAX), engine::maxDateTime);
    EXPECT_EQ(TimeUtil::ToDateTime(INT64_MAX), engine::maxDateTime);
}

TEST(ExtensionTime, WritesCountdownsAndFindsRunsOfDays) {
    EXPECT_EQ(ExtensionTime::SecondToString(65.25f), "01:05:250");
    EXPECT_EQ(ExtensionTime::SecondToString(59.9f), "00:59:900");
    // The first field is minutes and has no hour to carry into, so an hour reads 60.
    EXPECT_EQ(ExtensionTime::SecondToString(3600), "60:00:000");
    EXPECT_EQ(ExtensionTime::CalculateRefreshTime(3725), "01:02:05");
    // 90000 is 86400 + 3600: the full day is dropped and only one hour is shown.
    EXPECT_EQ(ExtensionTime::CalculateRefreshTime(90000), "01:00:00");

    using Runs = engine::OrderedMap<int, int>;
    // The key is the first day of a run and the value its length.
    EXPECT_EQ(ExtensionTime::FindContinuousDayDict({1, 2, 3, 5, 6, 9}), (Runs{{1, 3}, {5, 2}, {9, 1}}));
    // The days are taken as they come, not sorted: 3, 4 and 1, 2 stay two runs, though sorted they
    // would be one.
    EXPECT_EQ(ExtensionTime::FindContinuousDayDict({3, 4, 1, 2}), (Runs{{3, 2}, {1, 2}}));
    EXPECT_EQ(ExtensionTime::FindContinuousDayDict({}), Runs());
}

} // namespace
