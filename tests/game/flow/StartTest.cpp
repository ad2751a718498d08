#include "engine/sound/SoundClip.h"
#include "engine/sound/SoundSource.h"
#include "game/backend/core/APIManager.h"
#include "game/content/ContentManager.h"
#include "game/core/AppVersion.h"
#include "game/core/GameSceneManager.h"
#include "game/core/events/APIEventManager.h"
#include "game/player/ScriptableGameSettings.h"
#include "game/presentation/music/BGMManager.h"
#include "tests/game/flow/ConfiguredDevice.h"
#include "tests/game/flow/GameRig.h"

using namespace game;

namespace {

/// Writes down what the player is told while the game gets ready.
struct Progress : engine::Component {
    void OnCreated() override {
        GetObject().KeepAcrossScenes();
        EventDispatcher& bus = APIEventManager::Dispatcher();
        bus.RegisterListener(EventID::LoadingProcessPanelSetNote, this, &Progress::OnNote);
        bus.RegisterListener(EventID::LoadingProcessPanelUpdateValue, this, &Progress::OnValue);
    }
    void OnNote(const std::string& note) { told.push_back(note); }
    void OnValue(float percent) {
        if (told.size() > 1) told.push_back(fmt::format("{}", percent)); // those before are of the scene itself
    }
    std::vector<std::string> told;
};

TEST(GameStart, LeadsAFreshInstallToTheLogin) {
    GameRig game;
    game.play.Run(0.1);
    auto& progress = engine::SceneObject::Create("Progress").AddComponent<Progress>();

    game.play.Run(3.3);
    EXPECT_EQ(GameSceneManager::Instance().CurrentActiveScene, SceneNameType::BeforeSplash) << "3.5 s of splash";
    game.play.Shows("NIMBARA");
    game.play.WaitFor("Initializing", 0.5);
    game.play.WaitFor("LoginWindow", 1);
    EXPECT_EQ(progress.told, (std::vector<std::string>{"Checking for updates...", "Initializing", "0", "75", "100"}));
    EXPECT_EQ(APIManager::Config().Environment, VersionEnvironment::Env::Production);
    game.play.Run(1);
    game.play.Hides("100.00%");
}

/// "Menu 0.6"; nothing in silence.
std::string HeardMusic() {
    const auto& music = *BGMManager::Instance().GetObject().GetComponent<engine::SoundSource>();
    return music.IsPlaying() ? fmt::format("{} {:.2}", music.clip->Name(), music.volume) : "";
}

TEST(GameStart, IsAsLoudAsThePlayerLeftIt) {
    TestFolder device;
    for (const char* heard : {"Menu 0.6", "Menu 0.3"}) {
        GameRig game(device.path);
        game.play.Run(1);
        EXPECT_EQ(HeardMusic(), heard);
        game.play.WaitFor("LoginWindow");
        ScriptableGameSettings::GetInstance()->SetMusicVolume(0.5f);
        ScriptableGameSettings::GetInstance()->SaveData();
    }
}

TEST(GameMusic, SuitsWhereThePlayerIs) {
    const std::pair<std::vector<std::string>, std::string> stops[]{
        {{"member", "hero 104001 30 30", "start tower"}, "Battle 0.42"},
        {{"autoplay 200 win"}, "Victory 0.65"},
        {{"tap btnHome", "run 3", "hides MainMenuWindow"}, "Menu 0.6"},
        {{"start arena"}, "Jungle 0.46"},
        {{"autoplay 200 lose", "run 1"}, "Defeat 0.72"},
        {{"tap btnHome", "run 3"}, "Menu 0.6"},
        {{"start campaign", "run 1", "tap btnMenu", "run 1", "tap btnLeave", "run 3"}, "Menu 0.6"},
    };
    GameRig game;
    for (const auto& [way, heard] : stops) {
        for (const std::string& step : way) game.play.Step(step);
        EXPECT_EQ(HeardMusic(), heard) << way.back();
    }
}

TEST(GameStart, OffersToRetryThreeTimesThenToQuit) {
    ConfiguredDevice device("{damaged");
    GameRig game(device.path);
    for (int attempt = 0; attempt < 3; ++attempt) {
        game.play.WaitFor("Retry");
        game.play.Tap("Retry");
        game.play.Run(0.5);
    }
    game.play.WaitFor("Quit");
    EXPECT_FALSE(game.app.WantsToQuit());
    game.play.Tap("Quit");
    EXPECT_TRUE(game.app.WantsToQuit());
}

TEST(GameStart, GoesOnOnceARetryWorks) {
    ConfiguredDevice device("{damaged");
    GameRig game(device.path);
    game.play.WaitFor("Retry");
    device.SetRemoteConfig("{}");
    game.play.Tap("Retry");
    game.play.WaitFor("btnAccept");
    game.play.Hides("Retry");
}

TEST(GameStart, DoesNotWaitForEver) {
    GameRig game;
    game.play.Run(1);
    Destroy(&ContentManager::Instance()->GetObject());
    game.play.WaitFor("INITIALIZE DEPENDENCIES ERROR\nNo answer from the content", 100);
    EXPECT_NE(game.log.find("The start waits for the content"), std::string::npos);
}

TEST(GameStart, KnowsItsTesters) {
    ConfiguredDevice device(R"({"environment": {"android": {"alpha_test": ["1.0.0"]}}})");
    GameRig game(device.path);
    game.play.WaitFor("LoginWindow");
    EXPECT_EQ(APIManager::Config().Environment, VersionEnvironment::Env::AlphaTest);
}

/// Whatever fails or takes long, the player comes to the login or learns why not.
TEST(GameStart, NeverHangs) {
    struct Case {
        std::string what;
        std::string settings = "{}";
        std::string version = "1.0.0";
        localserver::Trouble trouble;
        std::string shown = "LoginWindow";
    };
    const Case cases[]{
        {.what = "server fails", .trouble = {.status = 500}},
        {.what = "server is mad", .trouble = {.isNoJson = true}},
        {.what = "server is unreachable", .trouble = {.drops = true}},
        {.what = "server never answers", .trouble = {.delay = 100000}},
        {.what = "no environment",
         .settings = R"({"environment": {}})",
         .shown = "INITIALIZE ENV FAILED\nThe remote configuration names no environment"},
        {.what = "no version",
         .settings = R"({"version": {}})",
         .shown = "CHECK FOR UPDATE FAILED\nThe remote configuration names no version"},
        {.what = "no products",
         .settings = R"({"in_app_purchase_product": {}})",
         .shown = "INITIALIZE DEPENDENCIES ERROR\nTHROW ERROR: InitializeIAP"},
        {.what = "old version",
         .settings = R"({"version": {"production": {"android": {"version": "1.2.10"}}}})",
         .version = "1.2.9",
         .shown = "New version is available, please update!"},
        {.what = "newer than the newest",
         .settings = R"({"version": {"production": {"android": {"version": "1.3.0"}}}})",
         .version = "1.10.0"},
    };
    for (const Case& each : cases) {
        SCOPED_TRACE(each.what);
        ConfiguredDevice device(each.settings);
        GameRig game(device.path);
        appVersion->name = each.version;
        game.server.Disturb("", each.trouble);
        EXPECT_NO_THROW(game.play.WaitFor(each.shown, 150));
        EXPECT_EQ(game.play.IsShown("LoginWindow"), each.shown == "LoginWindow");
    }
}

} // namespace
