/*
 * Checks how panels open, close, cover each other and answer the back key, then the toasts,
 * notices, blocks and scene covers. Tests open a panel by its class through PanelM, or place it in
 * the default container as a scene would. They then let time pass with rig.play.Run and look at
 * what is active or shown. Closing may take time, so the length of each run decides whether a
 * panel is caught on its way out or after it.
 */
#include "engine/core/Scenes.h"
#include "engine/screens/Transition.h"
#include "engine/ui/Button.h"
#include "engine/ui/Screen.h"
#include "engine/ui/UiRect.h"
#include "game/ui/ScreenViews.h"
#include "game/ui/panels/BlockSceen.h"
#include "game/ui/panels/Notice.h"
#include "game/ui/panels/PanelM.h"
#include "game/ui/panels/SceneTransition.h"
#include "game/ui/panels/ToastNew.h"
#include "game/ui/panels/UIPanel.h"
#include "tests/TestLayouts.h"
#include "tests/game/ui/ScreenRig.h"

using namespace game;

namespace {

struct Card : BasePanel {
    REFLECT_DERIVED(Card, BasePanel)
};

class Panels : public testing::Test {
protected:
    // The members are built before this body runs, so the rig has already set up engine::classes.
    // Opening a Card needs both its class and its layout.
    Panels() {
        engine::classes->Add<Card>();
        layouts.Add("Panels/Card", R"({"rect": "fill", "Card": {}})");
    }

    static BasePanel& OpenCard() { return *PanelM::Open<Card>(); }
    /// As if it lay in the layout of the scene.
    static BasePanel& AddToScene(const std::string& name) {
        // Panels placed here share a container with those that PanelM opens by default, and a
        // later one lies above an earlier one.
        engine::SceneObject& scene = PanelM::DefaultContainer().GetObject();
        auto& panel = engine::UiRect::Create(name, scene).GetObject().AddComponent<Card>();
        panel.TurnOn();
        return panel;
    }
    static bool IsSeen(const BasePanel& panel) { return panel.GetObject().IsActive(); }

    ScreenRig rig;
    TestLayouts layouts;
};

TEST_F(Panels, OpenAgainOnTheirWayOut) {
    BasePanel& card = OpenCard();
    auto& fade = card.GetObject().AddComponent<engine::FadeTransition>();
    fade.isOut = true;
    card.animOut = &fade;
    // Starts the fade, which 0.1 later is still running. Opening again must give back this same
    // panel and drop the fade, or its end would hide a panel that is open.
    card.TurnOff();
    rig.play.Run(0.1);
    EXPECT_EQ(&OpenCard(), &card);
    rig.play.Run(1);
    EXPECT_TRUE(IsSeen(card)) << "the end of its way out hid it";
}

TEST_F(Panels, KeepOneClosedForEachKey) {
    // Refs instead of plain pointers, because the second panel is destroyed below and its Ref must
    // then read as empty.
    engine::Ref<BasePanel> first = &OpenCard();
    engine::Ref<BasePanel> second = &OpenCard();
    ASSERT_NE(first, second);
    first->TurnOff();
    // Closing a panel twice must not count as two closed ones. The first stays for the next
    // opening, and the second, with the same key, is one too many.
    first->TurnOff();
    second->TurnOff();
    rig.play.Run(0.1);
    EXPECT_FALSE(second) << "nobody would ever open it again";
    EXPECT_EQ(&OpenCard(), first);
}

TEST_F(Panels, HideWhatIsBelowDownToTheNextOneThatDoes) {
    BasePanel& a = AddToScene("A");
    BasePanel& b = AddToScene("B");
    // Set after B has opened, so A is still seen. The flag matters only as the place where Top
    // stops.
    b.hideBackPanel = true;
    BasePanel& c = AddToScene("C");
    BasePanel& top = AddToScene("Top");
    // AddToScene has already turned Top on, so it is closed and opened again for hideBackPanel to
    // take effect. It then hides C and B and goes no further, as B has the flag too.
    top.TurnOff();
    top.hideBackPanel = true;
    top.TurnOn();
    EXPECT_TRUE(IsSeen(a));
    EXPECT_FALSE(IsSeen(b));
    EXPECT_FALSE(IsSeen(c));
    top.TurnOff();
    EXPECT_TRUE(IsSeen(b));
    EXPECT_TRUE(IsSeen(c));
}

TEST_F(Panels, LeaveTheirPlaceToAnother) {
    BasePanel& below = AddToScene("Below");
    BasePanel& first = AddToScene("First");
    first.hideBackPanel = true;
    auto& fade = first.GetObject().AddComponent<engine::FadeTransition>();
    fade.isOut = true;
    first.animOut = &fade;
    // Hidden by hand, since the flag of First was set after it had opened.
    below.GetObject().SetActive(false);
    // Makes the next closing leave the panel below hidden, for the case where something else is
    // about to take the place.
    first.skipActiveBackPanel = true;
    rig.Wait(first.TurnOffWaitAnim());
    EXPECT_FALSE(IsSeen(first)) << "it was still on its way";
    EXPECT_FALSE(IsSeen(below));

    // The closing before used up skipActiveBackPanel, so this one shows Below again, and does so
    // at once, without waiting for the fade.
    first.TurnOn();
    first.TurnOff();
    EXPECT_TRUE(IsSeen(below)) << "only once";
}

TEST_F(Panels, TellWhatThePlayerSees) {
    std::string seen;
    // Declared after seen and so destroyed before it; the handler added under this listener writes
    // to seen.
    engine::Watched listener;
    ScreenViews->Add(&listener, [&](const ScreenView& view) { seen += view.eventName + " " + view.screenName; });
    OpenCard();
    EXPECT_EQ(seen, "BasePanel Card");
}

TEST_F(Panels, TheBackKeyClosesTheTopmost) {
    BasePanel& ofScene = AddToScene("Map");
    BasePanel& opened = OpenCard();
    // With forceChoose the notice takes the back key without closing, so the panel under it must
    // not hear the press.
    Notice::Show("Really?", {.forceChoose = true});
    rig.play.Key("back");
    EXPECT_TRUE(IsSeen(opened)) << "the notice takes the key";
    // The key can't close this notice, so it is turned off directly and given time to go.
    PanelM::GetPanel<Notice>()->TurnOff();
    rig.play.Run(1);
    ToastNew::Show("Saved");
    rig.play.Key("back");
    EXPECT_FALSE(IsSeen(opened)) << "the toast lets it through";
    EXPECT_TRUE(IsSeen(ofScene));
    rig.play.Key("back");
    EXPECT_FALSE(IsSeen(ofScene));
    // With no panel left to close, the press is not taken and Press returns false.
    EXPECT_FALSE(engine::BackKey::Press()) << "the windows below hear it next";
}

TEST_F(Panels, ASceneMayCloseThemWithAnotherKey) {
    // A cast to a reference throws if the container is of another type, so the test can't go on
    // with a null.
    dynamic_cast<RootUIContainer&>(PanelM::DefaultContainer()).backKeyCode = "q";
    BasePanel& map = AddToScene("Map");
    rig.play.Key("back");
    EXPECT_TRUE(IsSeen(map));
    // The toast must let the key chosen by the scene through, just as it does the back key.
    ToastNew::Show("Saved");
    rig.play.Key("q");
    EXPECT_FALSE(IsSeen(map));
}

TEST_F(Panels, SheetsReplaceEachOther) {
    auto& sheets =
        engine::UiRect::Create("sheets", PanelM::Top().GetObject()).GetObject().AddComponent<SheetUIContainer>();
    // Open puts a sheet in place of the one before. OpenClick, further down, finds the class by
    // its name and leaves the toast where it is, so both are seen.
    auto* card = sheets.Open<Card>();
    auto* toast = sheets.Open<ToastNew>();
    EXPECT_FALSE(IsSeen(*card));
    EXPECT_TRUE(IsSeen(*toast));
    sheets.OpenClick("Card");
    EXPECT_TRUE(IsSeen(*card) && IsSeen(*toast));
    // Switching the container off closes the toast for good, which is more than leaving it unseen.
    sheets.GetObject().SetActive(false);
    EXPECT_TRUE(PanelM::IsClosed(*toast));
}

// Toasts, notices and covers

TEST_F(Panels, ANewToastReplacesTheLast) {
    // Copied would end at 1.5, but Saved replaces it at 1 and lasts until 2.5. Seeing Saved at 2
    // shows that the time of the first toast doesn't end the second; at 3 it is gone.
    ToastNew::Show("Copied", 1.5f);
    rig.play.Run(1);
    ToastNew::Show("Saved", 1.5f);
    rig.play.Run(1);
    rig.play.Hides("Copied");
    rig.play.Shows("Saved");
    rig.play.Run(1);
    rig.play.Hides("Saved");

    PanelM::ClearAll(); // as when the player logs out
    ToastNew::Show("Welcome");
    EXPECT_EQ(engine::FindAll<ToastNew>(true).size(), 1u);
}

TEST_F(Panels, ANoticeWaitsForItsAnswer) {
    std::string answer;
    Notice::Show("How is your guild called?", {.txtConfirm = "Found",
                                               .txtCancel = "",
                                               .confirmCallback = [&](const std::string& input) { answer = input; },
                                               .forceChoose = true,
                                               .placeholder = "Name"});
    rig.play.Run(0.5);
    // Neither the back key nor confirming with an empty field may close the notice.
    rig.play.Key("back");
    rig.play.Tap("btnConfirm");
    rig.play.Shows("How is your guild called?");
    // The close button is gone because of forceChoose, the cancel button because its text is
    // empty.
    rig.play.Hides("btnClose");
    rig.play.Hides("btnCancel");
    rig.play.Type("ipField", "Gió");
    // Tap takes the label of a button here, and the name of its object above.
    rig.play.Tap("Found");
    rig.play.Run(0.5);
    EXPECT_EQ(answer, "Gió");
    rig.play.Hides("Found");
}

TEST_F(Panels, ABlockEndsWithItsOwner) {
    constexpr int purchase = 7;
    // The block belongs to owner 7. A Show without an owner, a direct TurnOff and a Hide for owner
    // 8 must all leave it up; the Hide for 7 ends it.
    BlockSceen* block = BlockSceen::ShowLoading(purchase);
    BlockSceen::Show("");
    rig.play.Run(0.5);
    rig.play.Shows("Processing");
    block->TurnOff();
    BlockSceen::Hide(purchase + 1);
    rig.play.Run(0.5);
    rig.play.Shows("Processing");
    BlockSceen::Hide(purchase);
    rig.play.Run(0.5);
    rig.play.Hides("Processing");
}

TEST_F(Panels, APlayerCancelsABlock) {
    auto [block, token] = BlockSceen::ShowWithCancelButton("Searching");
    rig.play.Run(0.5);
    rig.play.Tap("btnCancel");
    EXPECT_TRUE(token.IsCancelled());
}

/// Has one scene.
struct OneScene : engine::SceneSource {
    // Takes the name by value, since a coroutine can outlive the string of its caller. An unknown
    // name throws before anything is made; otherwise the scene is built when the returned function
    // is called.
    engine::Task<std::function<void()>> Prepare(std::string name, std::function<void(float)>) override {
        if (name != "Lobby") throw std::runtime_error("no such scene");
        co_return [] { engine::Screen::Create("NewScene"); };
    }
};

TEST_F(Panels, ACoverHidesTheChangeOfScene) {
    rig.app.GetScenes().SetSource(std::make_unique<OneScene>());
    bool isThere = false;
    // Given 2 as its last argument, the cover is still up at 1, showing 100% although the scene is
    // there. By 3 it has gone.
    SceneTransition::ChangeScene("Lobby", [&] { isThere = true; }, 2);
    rig.play.Run(1);
    EXPECT_TRUE(isThere);
    rig.play.Shows("100%");
    rig.play.Run(2);
    rig.play.Hides("txtPercent");

    // A scene that can't be prepared must still take its cover away, or the player would be stuck
    // behind it. Its name goes to the log.
    SceneTransition::ChangeScene("Nowhere");
    rig.play.Run(1);
    rig.play.Hides("txtPercent");
    EXPECT_NE(rig.log.find("Nowhere"), std::string::npos);
}

} // namespace
