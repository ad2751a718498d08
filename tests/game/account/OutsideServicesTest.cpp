#include "engine/core/VirtualClock.h"
#include "engine/services/local/LocalServices.h"
#include "game/account/services/CloudService.h"
#include "game/account/services/EarnAllianceService.h"
#include "game/account/tracking/ApiTracking.h"
#include "game/account/tracking/AttributionInstance.h"
#include "tests/game/backend/BackendRig.h"
#include "tests/localserver/ServerRig.h"

using namespace game;

namespace {

TEST(CloudService, HandsThePushTokenOnWithoutShowingIt) {
    BackendRig rig;
    rig.Wait(cloudService->Init());
    rig.app.GetLoop().Run(0.1);
    std::string token = engine::localServices->attribution.pushToken;
    EXPECT_FALSE(token.empty());
    EXPECT_EQ(rig.log.find(token), std::string::npos);
    EXPECT_NE(rig.log.find("Received Registration Token"), std::string::npos);
}

TEST(EarnAlliance, GetsSignedMilestonesOnceThePlayerIsKnown) {
    ServerRig rig;
    EXPECT_EQ(rig.Wait(earnAllianceService->PostEvent("unlock_jungle_2")), 404);
    rig.Wait(earnAllianceService->Init("ann@example.com"));
    EXPECT_EQ(rig.Wait(earnAllianceService->PostEvent("unlock_jungle_2")), 200); // the server checks the signature

    APIManager::Config().earnAlliance.secretId = "another";
    EXPECT_EQ(rig.Wait(earnAllianceService->PostEvent("unlock_jungle_2")), 0);
}

TEST(EarnAlliance, IsToldOnceOfMinutesOfPlayInLocalTime) {
    BackendRig rig(R"({"statusCode": 200})");
    static_cast<engine::VirtualClock&>(rig.app.GetClock()).SetLocalOffset(-std::chrono::minutes(210));
    for (int login = 0; login < 2; login++) rig.Wait(earnAllianceService->Init("ann@example.com"));
    rig.server.Between([&] { rig.requests.clear(); });
    for (const char* event : {"first_5m_gameplay", "first_level10_anyhero"}) {
        AttributionInstance::Instance().OnAttributionEventTracked.Post(event);
    }
    rig.app.GetLoop().Run(0.1);
    ASSERT_EQ(rig.requests.size(), 1u);
    std::string time = engine::Json::Parse(rig.requests[0].body)["events"][0]["time"].Text();
    EXPECT_EQ(time.substr(0, 14), "2026-06-15T06:");
    EXPECT_EQ(time.size(), std::string("2026-06-15T06:30:00.0000000-03:30").size());
    EXPECT_TRUE(time.ends_with("-03:30"));
}

TEST(Tracking, FirstTimesAreFirstOncePerAccount) {
    ServerRig rig;
    ApiTracking phone, tablet;
    EXPECT_FALSE(rig.Wait(phone.Track("first_open"))); // nobody knows yet
    rig.LogIn("ann");
    rig.Wait(phone.Init());
    EXPECT_TRUE(rig.Wait(phone.Track("first_open")));
    EXPECT_FALSE(rig.Wait(phone.Track("first_open")));
    rig.Wait(tablet.Init());
    EXPECT_TRUE(tablet.IsTracked("first_open"));

    rig.LogIn("bob");
    rig.Wait(phone.Init());
    EXPECT_TRUE(rig.Wait(phone.Track("first_open")));
    rig.server.Disturb("v1/my/ua-log", {.status = 500});
    rig.Wait(phone.Init());
    EXPECT_FALSE(rig.Wait(phone.Track("first_login_social")));
}

} // namespace
