/*
 * Checks when the player's profile is fetched: on request, again once energy should have grown,
 * and again after failures. ProfileRig sets what the server says about energy, and the tests then
 * run the loop for a simulated time and count the requests to infoPath. The later tests compare
 * profile pointers, as a failed or outdated fetch leaves the known object in place while a
 * successful one brings a new one.
 */
#include "game/session/MyInfoViewModel.h"

#include "game/backend/models/AccountModels.h"
#include "game/session/APIData.h"
#include "tests/game/backend/BackendRig.h"

using namespace game;

namespace {

constexpr std::string_view infoPath = "/v1/my/info";

struct ProfileRig : BackendRig {
    MyInfoViewModel& Profile() { return *APIManager::Data().VmMyInfo; }

    /// The server's answer from now on.
    void Tell(int energy, int secondsSinceUpdate, std::string attributionId = "known") {
        auto now = std::chrono::duration_cast<std::chrono::seconds>(app.GetClock().UtcNow().time_since_epoch()).count();
        std::string body = fmt::format(R"({{"data": {{"id": 7, "energy": {}, "last_update_energy": {}, "email": "e", )"
                                       R"("extra_data": {{"air_bridge_id": "{}"}}}}}})",
                                       energy, now - secondsSinceUpdate, attributionId);
        Answer(std::string(infoPath), body);
    }
};

TEST(MyInfo, IsFetchedAgainWhenEnergyHasGrown) {
    struct Case {
        int energy;
        int secondsSinceUpdate;
        double refetchedAfter; // 0: never
    };
    for (Case each : {Case{100, 10, 0}, Case{99, 10, 295}, Case{99, 400, 1}}) {
        ProfileRig rig;
        rig.Tell(each.energy, each.secondsSinceUpdate);
        rig.Wait(rig.Profile().FetchMyInfo());
        // Stops 0.3 seconds before the expected fetch and then runs one second more. For 295 that
        // is 294.7 with one request and 295.7 with two. Where no fetch is due, 1000 seconds must
        // pass without one.
        rig.app.GetLoop().Run(each.refetchedAfter > 0 ? each.refetchedAfter - 0.3 : 1000, 0.1);
        EXPECT_EQ(rig.Count(infoPath), 1) << each.secondsSinceUpdate;
        rig.app.GetLoop().Run(1, 0.1);
        EXPECT_EQ(rig.Count(infoPath), each.refetchedAfter > 0 ? 2 : 1) << each.secondsSinceUpdate;
    }
}

TEST(MyInfo, ADeviceClockThatIsAheadDoesNotAskWithoutEnd) {
    ProfileRig rig;
    // Energy is overdue in every answer, since the server repeats the same old time. After one
    // quick fetch the profile has to wait longer, or it would ask about once a second.
    rig.Tell(99, 1000);
    rig.Wait(rig.Profile().FetchMyInfo());
    rig.app.GetLoop().Run(300, 0.1);
    EXPECT_EQ(rig.Count(infoPath), 2);
    rig.app.GetLoop().Run(310, 0.1);
    EXPECT_EQ(rig.Count(infoPath), 3);
}

TEST(MyInfo, OfOverlappingFetchesTheLastOneCounts) {
    ProfileRig rig;
    rig.Tell(100, 0);
    auto first = rig.Profile().FetchMyInfo();
    auto second = rig.Profile().FetchMyInfo();
    // The later fetch is awaited first. The earlier one then returns what was known when it began,
    // nothing, and must not replace the newer profile.
    auto info = rig.Wait(second);
    EXPECT_EQ(rig.Wait(first), nullptr); // what was known then
    EXPECT_EQ(rig.Profile().MyInfo(), info);

    rig.server.Between([&] { rig.answer.status = 500; });
    EXPECT_EQ(rig.Wait(rig.Profile().FetchMyInfo()), info) << "a failure leaves the profile";
}

TEST(MyInfo, IsFetchedAgainUntilItHasCome) {
    ProfileRig rig;
    rig.Tell(100, 0);
    rig.Wait(rig.Profile().FetchMyInfo());
    rig.server.Between([&] { rig.answer.status = 500; });
    const auto former = rig.Wait(rig.Profile().FetchMyInfo());
    rig.app.GetLoop().Run(60, 0.1);
    // One success, one failure and three retries, with pauses of 5, 10 and 20 seconds.
    EXPECT_EQ(rig.Count(infoPath), 5); // after 5, 15 and 35 seconds
    rig.server.Between([&] { rig.answer.status = 200; });
    rig.app.GetLoop().Run(600, 0.1);
    // A single retry succeeds and ends the series; with full energy nothing else is due in these
    // 600 seconds.
    EXPECT_EQ(rig.Count(infoPath), 6);
    EXPECT_NE(rig.Profile().MyInfo(), former);
}

TEST(MyInfo, AnEditFailsVisiblyOrBringsTheNewProfile) {
    ProfileRig rig;
    // The age is sent together with the other settings, so without a known profile the edit is
    // refused.
    EXPECT_ANY_THROW(rig.Wait(rig.Profile().UpdateAge(9))) << "nobody knows yet which settings would be lost";
    rig.Tell(100, 0);
    auto before = rig.Wait(rig.Profile().FetchMyInfo());
    rig.server.Between([&] { rig.answer.status = 400; });
    EXPECT_ANY_THROW(rig.Wait(rig.Profile().UpdateNickName("Ann")));
    EXPECT_EQ(rig.Profile().MyInfo(), before);

    rig.server.Between([&] {
        rig.answer.status = 200;
        // The answer leaves the email out, and the profile must keep the one it had.
        rig.answer.body = R"({"data": {"id": 7, "extra_data": {"nickname": "Ann"}}})";
    });
    rig.Wait(rig.Profile().UpdateNickName("Ann"));
    EXPECT_EQ(rig.Profile().MyInfo()->GetName(), "Ann");
    EXPECT_EQ(rig.Profile().MyInfo()->email, "e");
    rig.Wait(rig.Profile().UpdateAge(9));
    // The settings travel as JSON inside a JSON string, hence the escaped quotes. stepTutorial is
    // sent along although only the age has changed.
    EXPECT_EQ(rig.Last(), R"(POST /v1/my/update-info {"game_data":"{\"userAge\":9,\"stepTutorial\":\"\"}"})");
}

} // namespace
