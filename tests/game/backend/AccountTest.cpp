#include "game/backend/clients/APIGame.h"
#include "game/backend/clients/APIKovexID.h"
#include "game/backend/clients/APITracking.h"
#include "game/backend/clients/ApiCommon.h"
#include "game/backend/models/AccountModels.h"
#include "game/backend/models/HeroModels.h"
#include "game/backend/models/RunModels.h"
#include "game/backend/models/TrackingModels.h"
#include "game/core/FactoryHelper.h"
#include "tests/game/backend/BackendRig.h"

using namespace game;

namespace {

TEST(Account, OtherServicesDoNotLearnTheToken) {
    BackendRig rig(R"({"status": true, "data": null})");
    auto& api = *API::APIGame;
    auto& account = *API::APIKovexID;
    auto expect = [&](const auto& task, const std::string& sent) {
        rig.Wait(task);
        EXPECT_EQ(rig.Last(), sent);
    };
    expect(account.RequestOAuthUrl(LoginType::GOOGLE),
           "GET /api/auth/request-oauth?type=GOOGLE&client_id=" + APIManager::Config().kovexID.clientIdSocial +
               "&redirect_uri=nimbara://kovexid-sso-callback&scope=openid%20email%20offline_access%20profile");
    EXPECT_EQ(rig.requests.back().headers.Find("authorization"), nullptr);
    expect(API::Tracking->SendLogs({.appId = 5, .clientVersion = "1"}),
           R"(POST /tracking/logs {"appId":5,"clientVersion":"1","events":[],"checksum":"","client":{"branchName":"",)"
           R"("manufacturerName":"","modelName":"","offset":"","osVer":"","platform":"","res":"","tz":""}})");

    std::size_t sent = rig.requests.size();
    EXPECT_EQ(api.GetUriReferralLink("a b"), rig.server.Url() + "referral?code=a b");
    EXPECT_THROW(rig.Wait(api.GetUserInfoBasedId("7x")), std::invalid_argument);
    EXPECT_EQ(rig.requests.size(), sent);
}

TEST(Account, APlayerIsFoundByEitherId) {
    BackendRig rig(R"({"data": [{"id": 42, "extra_data": null}]})");
    const std::tuple<int, std::string, std::string> cases[] = {
        {5, "k", R"({"user_ids":[5]})"}, {-1, "k", R"({"kovex_ids":["k"]})"}, {-1, "", "{}"}};
    for (auto& [id, kovexId, body] : cases) {
        EXPECT_EQ(rig.Wait(API::APIGame->GetUserInfo(id, kovexId)).GetDisplayName(), "User 42");
        EXPECT_EQ(rig.Last(), "POST /v1/user/search " + body);
    }
    rig.server.Between([&] { rig.answer.body = R"({"data": []})"; });
    try {
        rig.Wait(API::APIGame->GetUserInfoBasedKovexId("nobody"));
        FAIL();
    } catch (const std::exception& e) {
        EXPECT_STREQ(e.what(), "Not found user");
    }
}

TEST(Account, AProfileTellsWhatIsMissingFromWhatIsEmpty) {
    BackendRig rig(R"({"data": {"id": 7, "drm_token": 0, "game_data": "{\"userAge\":9}", "boxes": [{"id": 3}]}})");
    auto info = rig.Wait(API::APIGame->GetMyInfo({}));
    EXPECT_EQ(info->GetName(), "User 7");
    EXPECT_EQ(info->GetGameSettingData().userAge, 9);
    EXPECT_EQ(info->drm_token, 0);
    EXPECT_TRUE(info->extra_data);
    EXPECT_FALSE(info->user_guild_profile);

    rig.server.Between([&] { rig.answer.body = R"({"data": {"extra_data": null, "drm_token": null}})"; });
    info = rig.Wait(API::APIGame->GetMyInfo({}));
    EXPECT_FALSE(info->extra_data);
    EXPECT_FALSE(info->drm_token);
    EXPECT_EQ(info->GetGameSettingData().userAge, 0);
}

TEST(Account, ATokenEndsAtItsVerySecond) {
    engine::App app{{.virtualTime = true}};
    auto now = std::chrono::duration_cast<std::chrono::seconds>(app.GetClock().UtcNow().time_since_epoch()).count();
    DataAccessTokenResponse tokens{.expires_in = now, .refresh_expires_in = now + 1};
    EXPECT_TRUE(tokens.AccessTokenExpired());
    EXPECT_FALSE(tokens.RefreshTokenExpired());
}

TEST(Account, TheServerTellsTheTime) {
    BackendRig rig(R"({"utc_time": 1750000000})");
    FactoryHelper::Setup({AddBackendProducts});
    EXPECT_EQ(rig.Wait(IServerClock::Read()), 1750000000);
    EXPECT_EQ(rig.Last(), "GET /?");
}

} // namespace
