/*
 * Drives popups, views and signal listeners through a running App, with pointer, key and signal
 * input, and checks what is visible, alive or called afterwards. PopupTest writes a small layout
 * to a temporary folder, from which Popup::Get builds a Question with one button. ViewTest adds a
 * screen with views whose Watchers note each switch in the global `calls`. Input takes effect as
 * frames run, so the helpers and tests advance the loop between an act and its check. A Ref turns
 * false once its popup is destroyed, which is how the tests see that one has closed.
 */
#include "engine/screens/Popup.h"
#include "engine/assets/Assets.h"
#include "engine/assets/Classes.h"
#include "engine/core/App.h"
#include "engine/core/Loop.h"
#include "engine/core/Random.h"
#include "engine/core/Scenes.h"
#include "engine/core/Time.h"
#include "engine/screens/View.h"
#include "engine/ui/Button.h"
#include "engine/ui/Screen.h"
#include "engine/ui/UiInput.h"
#include "engine/ui/UiRect.h"
#include "tests/TestFolder.h"

#include <fstream>

using namespace engine;

namespace {

struct Question : Component {
    int clicks = 0;
    Ref<Button> button;
    REFLECT(Question)
    void OnCreated() override {
        GetObject().AddComponent<UiRect>().SetSize({600, 400});
        UiRect& rect = UiRect::Create("btnYes", GetObject());
        rect.SetSize({200, 100});
        button = &rect.GetObject().AddComponent<Button>();
        button->onClick.Add(this, [this] { ++clicks; });
    }
};

class PopupTest : public testing::Test {
protected:
    PopupTest() {
        std::filesystem::create_directories(folder.path / "layouts/Popups");
        // The stream is a temporary, closed at the end of this statement, so the layout is
        // completely on disk before the folder is added.
        std::ofstream(folder.path / "layouts/Popups/Question.json") << R"({"Question": {}})";
        Assets::AddFolder(folder.path);
        classes->Add<Question>();
    }
    void Run(double seconds) { app.GetLoop().Run(seconds); }
    void Tap(glm::vec2 place) {
        uiInput->Feed(PointerEvent{.phase = PointerEvent::Phase::Down, .position = place, .time = Time::UnscaledNow()});
        uiInput->Feed(PointerEvent{.phase = PointerEvent::Phase::Up, .position = place, .time = Time::UnscaledNow()});
        Run(0.02);
    }
    void PressBack() {
        uiInput->Feed(KeyEvent{.key = Key::Back});
        Run(0.5);
    }

    // Comes first among the members because the constructor body already uses `classes`, and the
    // screen in ViewTest is created right after this base class.
    App app{{.virtualTime = true}};
    TestFolder folder;
    static constexpr glm::vec2 middle{540, 960};
    // A box of 600 by 400 around `middle` spans x from 240 to 840 and y from 760 to 1160, so this
    // point misses the popup and hits the overlay.
    static constexpr glm::vec2 outside{100, 100};
};

TEST_F(PopupTest, IsFreshForEachRequestAndGoneOnceHidden) {
    EXPECT_EQ(Popup::Get("Nothing"), nullptr);
    Ref<Popup> first = Popup::Get("Question");
    Ref<Popup> second = Popup::Get("Question");
    ASSERT_TRUE(first && second);
    EXPECT_NE(first, second);
    // Popups must open and close even while the game's time stands still, as in a pause.
    Time::SetScale(0);
    first->Show();
    Run(0.5);
    EXPECT_TRUE(first->IsVisible());
    first->Hide();
    // A second Hide during the transition must neither cut it short nor disturb the popup.
    first->Hide();
    EXPECT_TRUE(first->IsActive()) << "it goes with a transition";
    Run(0.5);
    EXPECT_FALSE(first);
    EXPECT_TRUE(second);
    // This one was never shown, and hiding it must still destroy it.
    second->InstantHide();
    Run(0.1);
    EXPECT_TRUE(FindAll<Question>(true).empty());
}

TEST_F(PopupTest, ClosesAsItsFlagsSay) {
    struct Case {
        const char* name;
        std::function<void()> act;
        bool Popup::* flag;
    };
    for (const Case& now : {Case{"button", [&] { Tap(middle); }, &Popup::hidesOnAnyButton},
                            Case{"overlay", [&] { Tap(outside); }, &Popup::hidesOnOverlayClick},
                            Case{"back", [&] { PressBack(); }, &Popup::hidesOnBackButton}}) {
        for (bool hides : {false, true}) {
            SCOPED_TRACE(fmt::format("{} {}", now.name, hides));
            Ref<Popup> popup = Popup::Get("Question");
            (*popup).*now.flag = hides;
            popup->Show();
            Run(0.5);
            now.act();
            Run(0.5);
            EXPECT_EQ(!popup, hides);
            // A popup that stayed open would otherwise catch the taps and back keys of the next
            // case.
            if (popup) popup->InstantHide();
            Run(0.1);
        }
    }
}

TEST_F(PopupTest, TakesNoSecondTapOnItsWayOut) {
    Ref<Popup> popup = Popup::Get("Question");
    auto& question = *popup->GetComponent<Question>();
    popup->hidesOnAnyButton = true;
    popup->Show();
    Run(0.5);
    Tap(middle);
    // The first Tap ran the loop for just 0.02 seconds, so this one meets a popup that is still
    // closing. The clicks must be read before the longer Run, which destroys `question` along with
    // its popup.
    Tap(middle);
    EXPECT_EQ(question.clicks, 1);
    Run(0.5);
    EXPECT_FALSE(popup);
}

// Views

std::vector<std::string> calls;

struct Watcher : Component {
    void OnEnabled() override { calls.push_back(Name() + " on"); }
    void OnDisabled() override { calls.push_back(Name() + " off"); }
};

class ViewTest : public PopupTest {
protected:
    // The list is global and would still hold the calls of the test before.
    ViewTest() { calls.clear(); }
    View& Add(const std::string& name) {
        SceneObject& object = UiRect::Create(name, screen.GetObject()).GetObject();
        // Inactive until both components are in place, so the Watcher sees the very first
        // activation. The caller switches the object on when its scene should start.
        object.SetActive(false);
        View& view = object.AddComponent<View>();
        object.AddComponent<Watcher>();
        return view;
    }
    Screen& screen = Screen::Create("Views");
    using Calls = std::vector<std::string>;
};

TEST_F(ViewTest, IsEnabledAndHiddenOnceWhenItsSceneStarts) {
    View& view = Add("Arena");
    view.GetObject().SetActive(true);
    Run(0.01);
    EXPECT_EQ(calls, (Calls{"Arena on", "Arena off"}));
    Run(0.2);
    Signals::Send("Window", "Arena");
    Signals::Send("Window", "Nobody");
    EXPECT_EQ(calls, (Calls{"Arena on", "Arena off", "Arena on"}));
    EXPECT_TRUE(view.IsVisible());
}

TEST_F(ViewTest, ShowsOneOfItsCategoryAndTheBackKeyReturns) {
    View& lobby = Add("MainMenu");
    lobby.isShownAtStart = true;
    View& arena = Add("Arena");
    SceneObject::Activate({&lobby.GetObject(), &arena.GetObject()});
    std::string told;
    View::Changes().Add(&lobby, [&](const Signal& signal) {
        auto change = std::any_cast<ViewSignal>(signal.value);
        if (change.kind == ViewSignal::Kind::Show) told += change.name + " ";
    });
    // This request comes before the start view has been shown, and it must win. The lobby is
    // therefore not announced at the start, yet it is where the back key leads.
    Signals::Send("Window", "Arena"); // in the scene's first frame
    Run(0.1);
    EXPECT_TRUE(arena.IsVisible());
    EXPECT_FALSE(lobby.IsVisible());
    PressBack();
    EXPECT_FALSE(arena.IsVisible());
    EXPECT_TRUE(lobby.IsVisible());
    // With nothing left to return to, the back key must leave the last view standing.
    PressBack();
    EXPECT_TRUE(lobby.IsVisible());
    EXPECT_EQ(told, "Arena MainMenu ");
}

TEST_F(ViewTest, ListenersHearTheirStreamWhileTheyAreEnabled) {
    struct Ear : SignalListener {
        // any_cast needs the exact type, so the senders wrap their text in std::string. A bare
        // literal would arrive as a const char* and throw.
        void ProcessSignal(const Signal& signal) override { calls.push_back(std::any_cast<std::string>(signal.value)); }
    };
    SceneObject& object = SceneObject::Create("ear", {.isActive = false});
    Ear& ear = object.AddComponent<Ear>();
    ear.category = "Battle";
    ear.signal = "Begins";
    Signals::Send("Battle", "Begins", std::string("too early"));
    object.SetActive(true);
    Signals::Send("Battle", "Begins", std::string("now"));
    Signals::Send("Battle", "Ends", std::string("another"));
    object.SetActive(false);
    Signals::Send("Battle", "Begins", std::string("too late"));
    EXPECT_EQ(calls, Calls{"now"});
}

TEST_F(ViewTest, PopupsAndViewsSurviveAThousandRandomRequests) {
    // A fixed seed repeats the same sequence in each run, so a failure can be reproduced.
    Random::Seed(7);
    for (const char* name : {"a", "b", "c"}) Add(name).GetObject().SetActive(true);
    std::vector<Ref<Popup>> popups;
    for (int i = 0; i < 1000; ++i) {
        switch (Random::Range(0, 7)) {
        case 0: Signals::Send("Window", std::string(1, static_cast<char>('a' + Random::Range(0, 3)))); break;
        case 1: popups.emplace_back(Popup::Get("Question")); break;
        case 2: BackKey::Press(); break;
        case 3: Tap(Random::Chance(0.5) ? middle : outside); break;
        default:
            if (popups.empty()) break;
            // Destroyed popups stay in the vector as empty Refs, hence the check after the pick.
            // Show and Hide may also hit a popup that is already open, closing or not yet shown.
            auto& popup = Random::Pick(popups);
            if (popup) Random::Chance(0.6) ? popup->Show() : popup->Hide();
        }
        // Uneven frames, some close to zero, let requests fall into the middle of transitions.
        app.GetLoop().RunFrame(Random::Range(0.0f, 0.08f));
    }
    for (auto& popup : popups) {
        if (popup) popup->Hide();
    }
    Run(1);
    EXPECT_TRUE(FindAll<Popup>(true).empty());
    // The three views share a category, so no more than one may be showing whatever the order of
    // requests was.
    EXPECT_LE(FindAll<View>().size(), 1u);
}

} // namespace
