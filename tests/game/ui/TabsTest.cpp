/*
 * Checks tab bars: which choices they tell, how items are used again, where the lines between tabs
 * lie and what a locked tab does. Make loads a bar onto the canvas, Titled builds its data, and
 * Listen writes each index told into chosen. Listen comes before InitializeTabs, so anything told
 * while the bar is filled would be noticed as well.
 */
#include "engine/ui/Screen.h"
#include "game/ui/tabs/TabBar.h"
#include "tests/game/ui/ScreenRig.h"

using namespace game;

namespace {

class Tabs : public testing::Test {
protected:
    template <class C>
    C& Make() {
        // The layout is found by the name of the class, so another kind of bar needs one under
        // Parts with its name.
        return engine::Instantiate(*engine::Assets::Load<C>("Parts/" + engine::TypeName<C>()), &screen);
    }
    template <class Data = BaseTabBarItemData>
    static TabBar::Tabs Titled(std::initializer_list<const char*> titles) {
        TabBar::Tabs tabs;
        for (const char* title : titles) {
            // Kept as the base type, though the object is a Data; that makes the cast in the test
            // of locked tabs valid.
            tabs.push_back(std::make_shared<Data>());
            tabs.back()->title = title;
        }
        return tabs;
    }
    void Listen(BaseTabBar& bar) {
        bar.onSelectTab.Add(&screen, [this](int index) { chosen += std::to_string(index); });
    }

    ScreenRig rig;
    engine::SceneObject& screen = engine::Screen::Create("Canvas").GetObject();
    std::string chosen; // as the bar told
};

TEST_F(Tabs, TellOfTapsOnOthersOnly) {
    auto& bar = Make<TabBar>();
    Listen(bar);
    bar.InitializeTabs(Titled({"Heroes", "Bag", "Shop", "Arena", "Guild"}));
    rig.play.Run(0.1);
    // Shop tells 2, the second tap on it nothing, and Heroes 0. SelectTab(0) tells 0 again
    // although it is chosen, while false lets SelectTab(1) move the highlight silently: "200".
    for (const char* tab : {"Shop", "Shop", "Heroes"}) rig.play.Tap(tab);
    bar.SelectTab(0);
    bar.SelectTab(1, false);
    EXPECT_EQ(chosen, "200");
    EXPECT_TRUE(bar.items[1]->GetObject().Find("highlight")->IsActive());
    EXPECT_FALSE(bar.items[0]->GetObject().Find("highlight")->IsActive());
}

TEST_F(Tabs, AreUsedAgainForOthers) {
    auto& bar = Make<TabBar>();
    bar.InitializeTabs(Titled({"Heroes", "Bag", "Shop"}));
    // Two titles take the first two items; the third is hidden but kept.
    bar.InitializeTabs(Titled({"Mail", "News"}));
    rig.play.Run(0.1);
    rig.play.Shows("News");
    rig.play.Hides("Shop");
    EXPECT_EQ(bar.items.size(), 3u);
    bar.InitializeTabs();
    EXPECT_EQ(bar.TabCount, 2);
}

TEST_F(Tabs, HaveLinesBetweenNeighboursOfWhichNoneIsChosen) {
    auto& bar = Make<PersonalLeaderboardTabBar>();
    bar.InitializeTabs(Titled<PersonalLeaderItemData>({"Day", "Week", "Month", "Year"}));
    bar.SelectTab(1);
    // Two signs for each tab, left line then right. With Week chosen, the one pair without it is
    // Month and Year, so only the right line of Month and the left line of Year show.
    std::string lines;
    for (const auto& item : bar.items) {
        for (const char* line : {"splitterLeft", "splitterRight"}) {
            lines += item->GetObject().Find(line)->IsActive() ? "|" : ".";
        }
    }
    EXPECT_EQ(lines, ".....||.");
}

TEST_F(Tabs, IgnoreTapsWhileLocked) {
    auto& bar = Make<PersonalLeaderboardTabBar>();
    Listen(bar);
    auto tabs = Titled<PersonalLeaderItemData>({"Campaign", "Heroes"});
    static_cast<PersonalLeaderItemData&>(*tabs[1]).isLocked = true;
    bar.InitializeTabs(tabs);
    rig.play.Run(0.1);
    // The lock lies on Heroes, whose index must not be told.
    rig.play.Tap("lock");
    rig.play.Tap("Campaign");
    EXPECT_EQ(chosen, "0");
}

} // namespace
