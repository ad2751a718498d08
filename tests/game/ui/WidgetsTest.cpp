#include "engine/ui/Layout.h"
#include "engine/ui/Screen.h"
#include "game/core/time/ServiceTime.h"
#include "game/ui/transitions/LayoutElementFlexibleSizeTransition.h"
#include "game/ui/transitions/SelectableInteractableTransition.h"
#include "game/ui/widgets/ItemButtonEvent.h"
#include "game/ui/widgets/ItemPages.h"
#include "game/ui/widgets/ItemProgress.h"
#include "game/ui/widgets/PageUIComponent.h"
#include "tests/game/ui/ScreenRig.h"

using namespace game;

namespace {

struct Widgets : testing::Test {
    template <class T>
    T& Make() {
        return engine::Instantiate(*engine::Assets::Load<T>("Parts/" + engine::TypeName<T>()), &screen);
    }

    ScreenRig rig;
    engine::SceneObject& screen = engine::Screen::Create("Canvas").GetObject();
};

TEST_F(Widgets, ACountdownEndsAfterItsSeconds) {
    auto& timer = screen.AddComponent<ItemTimer>();
    timer.textTime = &screen.AddComponent<engine::Text>();
    int ends = 0;
    int endsOfAny = 0;
    ItemTimer::OnEndTimer().Add(&screen, [&] { endsOfAny++; });
    timer.SetDuration(10, [&] { ends++; });
    EXPECT_EQ(timer.textTime->text, "00:00:09");
    rig.play.Run(9.5);
    EXPECT_EQ(timer.textTime->text, "00:00:00");
    EXPECT_EQ(ends, 0);
    rig.play.Run(1);
    EXPECT_EQ(ends, 1);

    timer.SetDuration(-5, [&] { ends++; });
    rig.play.Run(5);
    EXPECT_EQ(timer.textTime->text, "00:00:00");
    EXPECT_EQ(ends, 2);
    EXPECT_EQ(endsOfAny, 2);
}

TEST_F(Widgets, AnEventButtonGoesFromItsStartToItsEnd) {
    rig.play.WaitUntil([task = ServiceTime::Init()] { return !task.IsRunning(); });
    auto& button = Make<ItemButtonEvent>();
    button.textId = TextId::Event_TabSurvival;
    const std::int64_t now = ServiceTime::CurrentUnixTime();
    button.SetData({.date_time_start = now + 5, .date_time_end = now + 10});
    EXPECT_EQ(button.textTitle->text, "Coming soon");
    rig.play.Run(7);
    EXPECT_EQ(button.textTitle->text, "Survival");
    EXPECT_EQ(button.textTime->text.substr(0, 7), "00:00:0");
    rig.play.Run(10);
    EXPECT_EQ(button.textTime->text, "Event ended");

    button.SetData({.date_time_start = now + 100, .date_time_end = now + 200});
    button.SetData({.date_time_start = now - 20, .date_time_end = now - 10});
    EXPECT_EQ(button.textTitle->text + ": " + button.textTime->text, "Survival: Event ended");
}

TEST_F(Widgets, PageNumbersMoveAlongWithThePage) {
    auto& pager = Make<ItemPages>();
    std::string pages;
    ItemPages::OnChanged().Add(&screen, [&](int page) { pages += std::to_string(page); });
    auto numbers = [&] {
        std::string shown;
        for (auto& page : pager.pages) shown += page->textNumber->text;
        return shown;
    };
    rig.play.Run(0.1);
    rig.play.Hides("btnBack");
    rig.play.Tap("page 5");
    rig.play.Tap("btnNext");
    EXPECT_EQ(numbers(), "23456");
    rig.play.Tap("page 1");
    rig.play.Tap("btnBack");
    EXPECT_EQ(numbers(), "12345");
    EXPECT_EQ(pages, "4510");

    pager.SetData(2);
    rig.play.Run(0.1);
    rig.play.Hides("page 3");
    rig.play.Tap("btnNext");
    rig.play.Hides("btnNext");
}

TEST_F(Widgets, TheLastPageMayBePartlyFilled) {
    auto& pager = Make<PageUIComponent>();
    std::string pages;
    pager.OnChangePage.Add(&screen, [&](int page) { pages += std::to_string(page); });
    pager.OpenWithParam(25);
    for (int i = 0; i < 3; ++i) pager.btnNext->Click();
    EXPECT_EQ(pages, "0120");
    pager.GetAllInChildren<ItemUIPageIndex>()[1]->OnClickPage();
    pager.btnNext->Click();
    pager.btnNext->Click();
    pager.btnBack->Click();
    EXPECT_EQ(pages, "01201202");
    pager.OpenWithParam(11);
    EXPECT_EQ(pager.GetAllInChildren<ItemUIPageIndex>().size(), 2u);
}

TEST_F(Widgets, OfManyPagesTheOneThatIsShownIsInSight) {
    auto& pager = Make<PageUIComponent>();
    pager.OpenWithParam(320);
    rig.play.Run(0.1);
    rig.play.Hides("32");
    rig.play.Tap("btnBack");
    rig.play.Run(0.1);
    rig.play.Tap("32");
    rig.play.Tap("btnNext");
    rig.play.Run(0.1);
    rig.play.Tap("1");
    pager.Close();
    pager.Open();
    rig.play.Hides("1");
}

TEST_F(Widgets, ABarSlidesInOrRunsFullFirst) {
    auto& bar = engine::UiRect::Create("Bar", screen).GetObject();
    auto& progress = bar.AddComponent<ItemProgress>();
    progress.imageFill = &bar.AddComponent<engine::Image>();
    bar.rect->SetSize({200, 20});
    progress.SetProgress(0.25f);
    EXPECT_EQ(bar.rect->anchoredPosition.x, -150);
    progress.SetProgress(0.5f, 1, true);
    rig.play.Run(0.5);
    EXPECT_NEAR(bar.rect->anchoredPosition.x, 0, 5);
    rig.play.Run(1);
    EXPECT_EQ(bar.rect->anchoredPosition.x, -100);
}

TEST_F(Widgets, TransitionsChangeSharesAndButtons) {
    auto& element = screen.AddComponent<engine::LayoutElement>();
    element.flexible = {0, 2};
    LayoutElementFlexibleSizeTransition::Register(element, {1, 0}, 1, engine::Ease::Linear);
    auto& button = screen.AddComponent<engine::Button>();
    auto& state = SelectableInteractableTransition::Register(button, false, 1);
    EXPECT_TRUE(state.CanFill());
    rig.play.Run(0.5);
    EXPECT_NEAR(element.flexible.x, 0.5f, 0.03f);
    EXPECT_NEAR(element.flexible.y, 1, 0.06f);
    EXPECT_TRUE(button.interactable);
    rig.play.Run(0.6);
    EXPECT_EQ(element.flexible, glm::vec2(1, 0));
    EXPECT_FALSE(button.interactable);
}

} // namespace
