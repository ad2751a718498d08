/*
 * Checks which sounds and music the UI asks for, without playing any. Ear and MusicEar stand in
 * for the game's players and write down each request. Ear sits on the same object as the component
 * under test, MusicEar on one of its own. The sound components hold just the id of an entry, so
 * their tests also load the content that describes it.
 */
#include "engine/screens/ScreenController.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "game/ui/sounds/UIMusicThemePlayer.h"
#include "game/ui/sounds/UISfxPlayer.h"
#include "game/ui/sounds/UISounds.h"
#include "tests/game/content/ContentRig.h"

namespace {

struct Ear : engine::Component, game::IUISounds {
    std::string heard;
    void PlayUISfx(int sfxID, float pitch, float volume, float duration, float delay) override {
        // Each request ends with a semicolon, so one string shows their number, order and values.
        heard += fmt::format("{} {} {} {} {};", sfxID, pitch, volume, duration, delay);
    }
};

TEST(UISounds, OfEarlyClicksPlayOnceTheContentIsThere) {
    ContentRig rig;
    auto& object = engine::SceneObject::Create("btnPlay");
    auto& ear = object.AddComponent<Ear>();
    auto& button = object.AddComponent<engine::Button>();
    auto& player = object.AddComponent<game::ButtonUISfxPlayer>();
    player.playSfxDataId = 3;
    // The entry with ID 3 isn't loaded yet. Both clicks must be kept and each heard once when it
    // is, neither lost nor merged.
    button.Click();
    button.Click();
    EXPECT_EQ(ear.heard, "");

    rig.Add(R"({"Scriptable/GameConfig/SfxPlayData":
                [{"ID": 3, "SfxID": 12, "Pitch": 2, "Volume": 0.5, "Duration": 4, "Delay": 1}]})");
    rig.Load();
    rig.app.GetLoop().Run(0.1);
    EXPECT_EQ(ear.heard, "12 2 0.5 4 1;12 2 0.5 4 1;");

    // No entry has this ID. With the content loaded there is nothing to wait for, so the click is
    // logged with the name of its object.
    player.playSfxDataId = 99;
    button.Click();
    EXPECT_NE(rig.log.find("UI Sfx play data for btnPlay is empty"), std::string::npos);
}

TEST(UISounds, OfACountdownFollowItsNumbers) {
    ContentRig rig;
    rig.Add(R"({"Scriptable/GameConfig/SfxPlayData": [{"ID": 3, "SfxID": 12}]})");
    rig.Load();
    auto& object = engine::SceneObject::Create("txtSeconds");
    auto& ear = object.AddComponent<Ear>();
    auto& text = object.AddComponent<engine::Text>();
    object.AddComponent<game::TextUISfxPlayer>().playSfxDataId = 3;
    // The first 3 makes no sound and neither do the repeats, which leaves two: from 3 to 2 and
    // from 2 to 1. The fields missing from the entry arrive as 0.
    for (const char* seconds : {"3", "3", "2", "2", "1"}) {
        text.text = seconds;
        rig.app.GetLoop().Run(0.1);
    }
    EXPECT_EQ(ear.heard, "12 0 0 0 0;12 0 0 0 0;");
}

struct ResultWindow : engine::WindowController<>, game::IGameResultWindow {
    REFLECT_DERIVED(ResultWindow, WindowScreen)
    bool DidGameWin() const override { return didWin; }
    bool didWin = false;
};
struct MusicEar : engine::Component, game::IUIMusic {
    std::vector<int> heard;
    void PlayBGMusic(int configID) override { heard.push_back(configID); }
};

TEST(UIMusic, TellsVictoryFromDefeat) {
    engine::App app{{.virtualTime = true}};
    auto& ear = engine::SceneObject::Create("Music").AddComponent<MusicEar>();
    auto& object = engine::SceneObject::Create("Result");
    auto& window = object.AddComponent<ResultWindow>();
    auto& music = object.AddComponent<game::UIGameResultWindowMusicThemePlayer>();
    music.playMusicConfigID = 4;
    music.playMusicConfigID2 = 5;
    // The result is set before Show, because the music is chosen as the window opens: 4 for a win,
    // 5 for a defeat.
    for (bool didWin : {true, false}) {
        window.didWin = didWin;
        window.Show();
        window.Hide();
    }
    EXPECT_EQ(ear.heard, (std::vector{4, 5}));
}

} // namespace
