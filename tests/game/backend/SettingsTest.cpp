#include "engine/device/Files.h"
#include "engine/device/Preferences.h"
#include "game/session/APIData.h"
#include "tests/TestFolder.h"
#include "tests/game/backend/BackendRig.h"

using namespace game;
using Env = VersionEnvironment::Env;

namespace {

TEST(BackendSettings, EachServiceHasAnAddressForEachEnvironment) {
    ConfigAPIGame game{.baseUrl = "live", .baseUrlAlpha = "alpha", .baseUrlDev = "dev"};
    ConfigAPIKovexHub hub{.baseUrl = "live", .baseUrlDev = "dev"};
    ConfigMatchMaking matchMaking{.baseUrl = "live", .baseUrlDev = "dev"};
    ConfigAPITracking tracking;
    tracking.baseUrl = "live";
    tracking.baseUrlDev = "dev";
    auto addresses = [&](Env environment) {
        return game.GetFinalUrl(environment) + " " + hub.GetFinalUrl(environment) + " " +
               matchMaking.GetFinalUrl(environment) + " " + tracking.GetFinalUrl(environment);
    };
    EXPECT_EQ(addresses(Env::Dev), "dev dev dev dev");
    EXPECT_EQ(addresses(Env::AlphaTest), "alpha live live dev");
    EXPECT_EQ(addresses(Env::Production), "live live live live");
}

TEST(BackendSettings, TheUploadCipherComesFromItsKey) {
    ConfigAPITracking tracking;
    tracking.checksumKey = "0123456789abcdef0123456789ABCDEF";
    EXPECT_EQ(tracking.Iv(), "2c2011c44df11ae3");
    EXPECT_EQ(tracking.Key(), "5797ae480b1038ed");
}

TEST(BackendSettings, ALogoutBeginsAnEmptySession) {
    BackendRig rig;
    auto old = APIManager::Instance().data;
    old->tokenData.access_token = "old";
    APIManager::ClearLogout();
    EXPECT_NE(&APIManager::Data(), old.get());
    EXPECT_EQ(APIManager::Data().tokenData.access_token, "");

    APIManager::Data().tokenData.access_token = "new";
    APIManager::ClearData();
    EXPECT_EQ(APIManager::Data().tokenData.access_token, "");
    EXPECT_FALSE(engine::preferences->Has("Login"));
}

TEST(SavedLogin, KeepsItsTokensWithoutShowingThem) {
    TestFolder profile;
    {
        engine::App app{{.profile = profile.path}};
        EXPECT_TRUE(LoginSavedDataHerlper::GetSavedData().isShowPolicy);
        LoginSavedDataHerlper::SavedData({.isShowPolicy = false, .accessToken = "s3cret", .kovexToken = "s3cret too"});
    }
    for (auto& file : std::filesystem::recursive_directory_iterator(profile.path)) {
        EXPECT_EQ(engine::ReadFile(file.path())->find("s3cret"), std::string::npos) << file.path();
    }
    engine::App app{{.profile = profile.path}};
    LoginSavedData saved = LoginSavedDataHerlper::GetSavedData();
    EXPECT_FALSE(saved.isShowPolicy);
    EXPECT_EQ(saved.accessToken + "|" + saved.refreshToken + "|" + saved.kovexToken, "s3cret||s3cret too");

    engine::preferences->SetText("Login", R"({"accessToken":"plain, from an earlier version"})");
    EXPECT_EQ(LoginSavedDataHerlper::GetSavedData().accessToken, "plain, from an earlier version");

    engine::preferences->SetText("Login", R"({"accessToken":"s3cret)");
    EXPECT_TRUE(LoginSavedDataHerlper::GetSavedData().accessToken.empty());
    EXPECT_FALSE(engine::preferences->Has("Login_unreadable")); // nobody needs it, and it holds a token
}

} // namespace
