#include "engine/assets/AssetStore.h"
#include "engine/core/Paths.h"
#include "engine/device/Files.h"
#include "engine/ui/Display.h"
#include "engine/ui/Screen.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Theme.h"
#include "game/ui/popups/ControllerPopup.h"
#include "game/widgets/kit/FilterChips.h"
#include "game/widgets/kit/ListState.h"
#include "game/widgets/kit/MilestoneTrack.h"
#include "game/widgets/kit/PriceButton.h"
#include "game/widgets/kit/SpecialExtensionShinyEffect.h"
#include "game/widgets/kit/Stepper.h"
#include "tests/game/ui/ScreenRig.h"

using namespace engine;
using namespace game;

namespace {

class Kit : public testing::Test {
protected:
    SceneObject& Make(const std::string& path) { return Instantiate(*Assets::Load<SceneObject>(path), &screen); }
    template <class W>
    W& Show(const std::string& part) {
        SceneObject& object = Make("Parts/" + part);
        rig.play.Run(0.05);
        return *object.GetComponent<W>();
    }

    ScreenRig rig;
    SceneObject& screen = Screen::Create("Screen").GetObject();
    Watched listener;
    std::vector<int> heard;
    std::function<void(int)> hear = [this](int value) { heard.push_back(value); };
};

TEST_F(Kit, APriceIsRedOnlyWhileThePlayerIsShort) {
    auto& button = Show<PriceButton>("PriceButton");
    button.SetPrice(401002, 1500, 1499);
    rig.play.Shows("1,500");
    EXPECT_EQ(button.textPrice->ShownColor(), theme->ColorOf("red"));
    EXPECT_TRUE(button.IsInteractable());
    button.SetPrice(401002, 1500, 1500);
    EXPECT_NE(button.textPrice->ShownColor(), theme->ColorOf("red"));
    button.SetPrice("Free");
    rig.play.Hides("currency");
}

TEST_F(Kit, AStepperStaysWithinItsRange) {
    auto& stepper = Show<Stepper>("Stepper");
    stepper.SetRange(1, 5);
    stepper.onValueChanged.Add(&listener, hear);
    EXPECT_FALSE(stepper.btnLess->interactable);
    rig.play.Tap("btnMore");
    rig.play.Tap("btnMax");
    EXPECT_FALSE(stepper.btnMore->interactable);
    stepper.SetValue(70);
    stepper.SetRange(1, 3);
    EXPECT_EQ(heard, (std::vector{2, 5, 3}));
    EXPECT_EQ(rig.play.TextOf("txtValue"), "3");
}

TEST_F(Kit, ATrackReachesEachRewardWithItsPoints) {
    auto& track = Show<MilestoneTrack>("MilestoneTrack");
    for (auto [points, fill] : {std::pair{0, 0.0f}, {5, 0.25f}, {10, 0.5f}, {55, 0.75f}, {400, 1.0f}}) {
        track.Show({{.points = 10, .isClaimed = true}, {.points = 100}}, points);
        rig.play.Run(0.05);
        EXPECT_FLOAT_EQ(track.imageFill->fill, fill) << points;
        EXPECT_EQ(rig.play.IsShown("ready"), points >= 100) << points;
    }
    track.onTapped.Add(&listener, hear);
    rig.play.Tap("ready");
    EXPECT_EQ(heard, std::vector{1});
}

TEST_F(Kit, ChipsTellOnceOfAnotherChoice) {
    auto& chips = Show<FilterChips>("FilterChips");
    chips.onChosen.Add(&listener, hear);
    chips.Show({"All", "Rings"});
    chips.Show({"All", "Hats", "Boots"}, 1);
    rig.play.Run(0.05);
    for (const char* chip : {"Hats", "Boots", "Boots", "All"}) rig.play.Tap(chip);
    EXPECT_EQ(heard, (std::vector{2, 0}));
}

TEST_F(Kit, OnlyAFailedListOffersARetry) {
    auto& state = Show<ListState>("ListState");
    state.ShowLoading();
    state.ShowFailed();
    rig.play.Shows("Retry");
    rig.play.Hides("waiting");
    state.ShowLocked("Opens after chapter 3");
    rig.play.Shows("Opens after chapter 3");
    rig.play.Hides("Retry");
    state.Hide();
    rig.play.Hides("notice");
}

TEST_F(Kit, AShineRestsSweepsAndEndsWithItsWidget) {
    auto& shine = UiRect::Create("shine", screen).GetObject().AddComponent<Shine>();
    Tween loop = SpecialExtensionShinyEffect::LoopShinyEffect(shine);
    rig.play.Run(0.9);
    EXPECT_EQ(shine.location, 0);
    for (double seconds : {0.85, 3.5}) {
        rig.play.Run(seconds);
        EXPECT_NEAR(shine.location, 0.5f, 0.05f);
    }
    Destroy(&shine.GetObject());
    rig.play.Run(0.1);
    EXPECT_FALSE(loop.IsRunning());
}

TEST_F(Kit, ADialogIsAsHighAsItsTextButStaysOnTheScreen) {
    auto heightWith = [&](int sentences) {
        std::string text;
        while (sentences-- > 0) text += "The lanterns are lit in the orchard again. ";
        Popup& dialog = ControllerPopup::ShowNotice(text);
        rig.play.Run(0.5);
        return dialog.GetObject().rect->Height();
    };
    EXPECT_GT(heightWith(10), heightWith(1) + 300);
    EXPECT_LT(heightWith(100), Screen::minSize.y);
}

TEST_F(Kit, TheExamplesKeepTheirButtonsInEveryWindow) {
    Assets::AddFolder(Paths::Assets() / "../tests/yard/assets");
    std::vector<std::string> examples = assetStore->ListFiles("Kit", templateFile);
    ASSERT_FALSE(examples.empty());
    for (const std::string& path : examples) {
        SceneObject& example = Make(path);
        for (PixelSize window : {PixelSize{400, 900}, PixelSize{1920, 1080}}) {
            display->SetSize(window);
            rig.play.Run(0.05);
            Rect whole = display->GetViewport().Whole().Inset(-1);
            for (Button* button : example.GetAllInChildren<Button>()) {
                if (button->GetInParents<ScrollView>()) continue;
                Rect area = button->GetRect().CanvasArea();
                EXPECT_TRUE(whole.Contains({area.x, area.y}) && whole.Contains({area.Right(), area.Bottom()}))
                    << path << ": " << button->Name();
            }
        }
        Destroy(&example);
    }
}

TEST(Layouts, TakeTheirColoursFromTheTheme) {
    for (const auto& file : std::filesystem::recursive_directory_iterator(Paths::Assets() / "layouts")) {
        if (file.path().extension() != ".json") continue;
        std::string text = ReadFile(file.path()).value();
        for (std::size_t at = text.find("\"#"); at != text.npos; at = text.find("\"#", at + 1)) {
            std::string literal = text.substr(at + 1, text.find('"', at + 1) - at - 1);
            if (literal.size() < 7 || !Color::Parse(literal)) continue; // a rank such as "#128"
            ADD_FAILURE() << file.path() << ": name a colour of assets/ui/theme.json, as in \"ink 40%\", for "
                          << literal;
        }
    }
}

} // namespace
