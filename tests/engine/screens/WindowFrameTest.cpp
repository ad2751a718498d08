#include "engine/screens/WindowFrame.h"
#include "engine/core/App.h"
#include "engine/core/Loop.h"
#include "engine/core/Random.h"
#include "engine/core/Scenes.h"
#include "engine/core/Time.h"
#include "engine/screens/Shade.h"
#include "engine/screens/Transition.h"
#include "engine/ui/Button.h"
#include "engine/ui/Screen.h"
#include "engine/ui/UiGroup.h"
#include "engine/ui/UiInput.h"
#include "engine/ui/UiRect.h"
#include "tests/CaughtLog.h"

using namespace engine;

namespace {

struct ShopProperties : WindowProperties {
    int tab = 3;
    std::function<void()> onClosed;
};

std::vector<std::string> calls;

struct Shop : WindowController<ShopProperties> {
    void Say(std::string what) { calls.push_back(ScreenName() + " " + what); }
    void AddListeners() override { Say("created"); }
    void OnEnabled() override { Say(fmt::format("enabled {}", Properties().tab)); }
    void OnPropertiesSet() override { Say(fmt::format("tab {}", Properties().tab)); }
    void WhileHiding() override { Say("hiding"); }
    void OnDisabled() override { Say("disabled"); }
    void UI_Close() override {
        WindowController::UI_Close();
        if (Properties().onClosed) Properties().onClosed();
    }
};

struct Bar : PanelController<> {
    int openings = 0;
    void OnPropertiesSet() override { ++openings; }
};

class WindowFrameTest : public testing::Test {
protected:
    WindowFrameTest() { calls.clear(); }

    template <class W = Shop>
    W& Add(const std::string& name) {
        W& window = UiRect::Create(name, frame.GetObject()).GetObject().AddComponent<W>();
        frame.Register(name, window);
        calls.clear();
        return window;
    }
    static void Animate(ScreenController& screen) {
        screen.animIn = &screen.GetObject().AddComponent<FadeTransition>();
        auto& out = screen.GetObject().AddComponent<SlideTransition>();
        out.isOut = true;
        screen.animOut = &out;
    }
    static std::shared_ptr<ShopProperties> Tab(int tab) {
        auto properties = std::make_shared<ShopProperties>();
        properties->tab = tab;
        return properties;
    }
    std::string InSight() {
        std::set<std::string> names;
        for (auto* screen : FindAll<ScreenController>()) names.insert(screen->ScreenName());
        return fmt::format("{}", fmt::join(names, ""));
    }
    void Run(double seconds) { app.GetLoop().Run(seconds); }
    using Calls = std::vector<std::string>;

    App app{{.virtualTime = true}};
    Screen& screen = Screen::Create("Canvas");
    WindowFrame& frame = screen.GetObject().AddComponent<WindowFrame>();
};

TEST_F(WindowFrameTest, TheRecordIsThereBeforeTheWindowAndItsHookRunsOnEveryOpening) {
    Add("a");
    frame.Open("a", Tab(7));
    EXPECT_EQ(calls, (Calls{"a enabled 7", "a tab 7"}));
    calls.clear();
    frame.Open("a"); // open already, and without a record: the last one counts
    EXPECT_EQ(calls, Calls{"a tab 7"});
    frame.Close("a");
    calls.clear();
    frame.Open("a");
    EXPECT_EQ(calls, (Calls{"a enabled 7", "a tab 7"}));
    EXPECT_THROW(frame.Open("a", std::make_shared<WindowProperties>()), std::invalid_argument);
    Add("b");
    frame.Open("b"); // never had one: a fresh one
    EXPECT_EQ(calls.back(), "b tab 3");
}

TEST_F(WindowFrameTest, ClosingShowsTheWindowBelowAgainWithoutItsHook) {
    Add("a");
    Add("b");
    frame.Open("a");
    frame.Open("b");
    EXPECT_EQ(InSight(), "b");
    calls.clear();
    frame.Close("b");
    EXPECT_EQ(InSight(), "a");
    EXPECT_EQ(calls, (Calls{"b hiding", "b disabled", "a enabled 3"}));
    frame.Close("b"); // not open, like the next
    frame.Close("nobody");
    frame.Open("nobody");
    EXPECT_EQ(InSight(), "a");
}

TEST_F(WindowFrameTest, ARecordDecidesAboutQueueCoverAndPopup) {
    for (const char* name : {"a", "b", "c", "d"}) Add(name);
    auto stays = Tab(1);
    stays->hidesWhenCovered = false;
    auto popup = Tab(1);
    popup->isPopup = true;
    auto waits = Tab(1);
    waits->queues = true;
    frame.Open("a", stays);
    frame.Open("b");
    EXPECT_EQ(InSight(), "ab");
    frame.Open("c", popup);
    EXPECT_EQ(InSight(), "abc");
    frame.Open("d", waits);
    frame.Open("c", waits);
    EXPECT_EQ(InSight(), "abc");
    frame.Close("c");
    EXPECT_EQ(InSight(), "ad");
    frame.Close("d");
    EXPECT_EQ(InSight(), "ac");
}

TEST_F(WindowFrameTest, ReopensItselfFromItsOwnCloseCallback) {
    for (bool isAnimated : {false, true}) {
        SCOPED_TRACE(isAnimated);
        const std::string name = isAnimated ? "moving" : "still";
        Shop& window = Add(name);
        if (isAnimated) Animate(window);
        frame.Open("below");
        auto first = Tab(1);
        first->onClosed = [&] { frame.Open(name, Tab(2)); };
        frame.Open(name, first);
        Run(1);
        calls.clear();
        window.UI_Close();
        EXPECT_EQ(calls.back(), name + " tab 2");
        EXPECT_TRUE(window.IsVisible());
        Run(1);
        EXPECT_TRUE(window.IsActive());
        EXPECT_EQ(window.GetObject().GetComponent<UiRect>()->anchoredPosition, glm::vec2(0));
        if (isAnimated) EXPECT_EQ(window.GetComponent<UiGroup>()->alpha, 1);
    }
}

TEST_F(WindowFrameTest, AWindowThatFailsWhileItClosesStillLeadsBack) {
    struct Failing : Shop {
        void WhileHiding() override { throw std::runtime_error("nothing to save"); }
    };
    Add("a");
    auto& b = Add<Failing>("b");
    b.outTransitionFinished.Add(&b, [] { throw std::runtime_error("nobody is there"); });
    CaughtLog silence;
    frame.Open("a");
    frame.Open("b");
    b.UI_Close();
    EXPECT_EQ(InSight(), "a");
}

TEST_F(WindowFrameTest, TransitionsEndWhileGameTimeStandsStill) {
    Shop& window = Add("a");
    Animate(window);
    window.inTransitionFinished.Add(&window, [] { calls.push_back("in"); });
    window.outTransitionFinished.Add(&window, [] { calls.push_back("out"); });
    Time::SetScale(0);
    frame.Open("a");
    EXPECT_NE(calls.back(), "in");
    Run(0.5);
    EXPECT_EQ(calls.back(), "in");
    frame.Close("a");
    EXPECT_TRUE(window.IsActive());
    Run(0.5);
    EXPECT_EQ(calls.back(), "out");
    EXPECT_FALSE(window.IsActive());
}

TEST_F(WindowFrameTest, AWindowMayWaitBeforeItComesIn) {
    struct Slow : Shop {
        bool isReady = false;
        Task<> WaitAndPlay(Passage passage) {
            co_await Until([this] { return isReady; });
            Shop::PlayTransition(passage);
        }
        void PlayTransition(Passage passage) override { Start(WaitAndPlay(passage)); }
    };
    Slow& window = Add<Slow>("a");
    int came = 0;
    window.inTransitionFinished.Add(&window, [&] { ++came; });
    frame.Open("a");
    Run(0.2);
    EXPECT_TRUE(window.IsMoving());
    frame.Close("a"); // and comes back before it ever was ready
    frame.Open("a");
    window.isReady = true;
    Run(0.2);
    EXPECT_EQ(came, 1);
    EXPECT_FALSE(window.IsMoving());
}

TEST_F(WindowFrameTest, PopupsHaveAShadeAndTheBackKeyClicksTheirCloseButton) {
    Add("a");
    Shop& popup = Add("p");
    popup.isPopup = true;
    frame.Open("a");
    frame.Open("p");
    Shade& shade = *screen.GetObject().GetInChildren<Shade>(true);
    EXPECT_TRUE(shade.IsActive());
    EXPECT_LT(shade.GetObject().SiblingIndex(), popup.GetObject().SiblingIndex());
    auto pressBack = [&] {
        uiInput->Feed(KeyEvent{.key = Key::Back});
        Run(0.5);
    };
    pressBack();
    EXPECT_EQ(InSight(), "ap") << "it has no close button";
    auto& close = UiRect::Create("btnClose", popup.GetObject()).GetObject().AddComponent<Button>();
    close.onClick.Add(&popup, &Shop::UI_Close);
    pressBack();
    EXPECT_EQ(InSight(), "a");
    EXPECT_FALSE(shade.IsActive());
}

TEST_F(WindowFrameTest, CloseAllForgetsTheWindowsThatWait) {
    Add("a");
    Add("b").queues = true;
    frame.Open("a");
    frame.Open("b");
    frame.Windows().CloseAll();
    frame.Open("a");
    frame.Windows().CloseCurrent();
    EXPECT_EQ(InSight(), "");
}

TEST_F(WindowFrameTest, ADestroyedWindowLeavesTheOneBelow) {
    Add("a");
    Shop& top = Add("b");
    frame.Open("a");
    frame.Open("b");
    Destroy(&top.GetObject());
    Run(0.1);
    EXPECT_EQ(InSight(), "a");
}

TEST_F(WindowFrameTest, TakesItsRecordOnceItsLayerIsSwitchedOnAgain) {
    SceneObject& object = UiRect::Create("a", frame.Windows().GetObject()).GetObject();
    object.SetActive(false);
    frame.Register("a", object.AddComponent<Shop>());
    frame.Windows().GetObject().SetActive(false);
    frame.Open("a", Tab(5));
    EXPECT_EQ(calls, Calls{});
    frame.Windows().GetObject().SetActive(true);
    EXPECT_EQ(calls, (Calls{"a created", "a tab 5", "a enabled 5"}));
}

TEST_F(WindowFrameTest, PanelsShowAndHideBesideTheWindows) {
    Bar& bar = Add<Bar>("bar");
    Add("a");
    frame.ShowPanel("bar");
    frame.Open("a");
    frame.ShowPanel("bar");
    EXPECT_EQ(bar.openings, 2);
    EXPECT_EQ(InSight(), "abar");
    frame.HidePanel("bar");
    EXPECT_EQ(InSight(), "a");
}

/// What a hasty player and busy callbacks do to the frame, a thousand times.
TEST_F(WindowFrameTest, SurvivesAThousandRandomRequests) {
    Random::Seed(20260615);
    std::vector<std::string> names;
    for (int i = 0; i < 8; ++i) {
        names.push_back(fmt::format("w{}", i));
        Shop& window = Add(names.back());
        window.isPopup = i % 3 == 0;
        window.queues = i % 4 == 1;
        window.hidesWhenCovered = i % 5 != 2;
        if (i % 2) Animate(window);
    }
    auto doSomething = [&] {
        const std::string& name = Random::Pick(names);
        switch (Random::Range(0, 8)) {
        case 0: return frame.Close(name);
        case 1: return frame.Windows().CloseCurrent();
        case 2: return void(BackKey::Press());
        case 3: return uiInput->Feed(PointerEvent{.position = {540, 900}});
        case 4: return uiInput->Feed(PointerEvent{.phase = PointerEvent::Phase::Up, .position = {540, 900}});
        case 5: return Time::SetScale(Random::Range(0, 2));
        default: return frame.Open(name, Random::Chance(0.5) ? Tab(Random::Range(0, 9)) : nullptr);
        }
    };
    for (const auto& name : names) {
        auto* window = frame.Windows().Find(name);
        auto act = [&] {
            if (Random::Chance(0.3)) doSomething();
        };
        window->inTransitionFinished.Add(window, act);
        window->outTransitionFinished.Add(window, act);
    }
    for (int i = 0; i < 1000; ++i) {
        doSomething();
        if (Random::Chance(0.5)) app.GetLoop().RunFrame(Random::Range(0.0f, 0.1f));
    }
    Run(2);
    for (const auto& name : names) {
        auto* window = frame.Windows().Find(name);
        EXPECT_FALSE(window->IsMoving()) << name << " is stuck";
        EXPECT_EQ(window->IsActive(), window->IsVisible()) << name;
        EXPECT_TRUE(frame.Windows().IsOpen(*window) || !window->IsActive()) << name;
    }
    EXPECT_EQ(frame.Windows().Current() == nullptr, InSight().empty());
    for (const auto& name : names) {
        auto* window = frame.Windows().Find(name);
        window->inTransitionFinished.Clear();
        window->outTransitionFinished.Clear();
    }
    frame.Windows().CloseAll();
    Run(1);
    EXPECT_EQ(InSight(), "");
    EXPECT_FALSE(screen.GetObject().GetInChildren<Shade>(true)->IsActive());
}

} // namespace
