/*
 * Checks which window, panel or popup lies in front when several managers open them. The fixture
 * registers windows with a menu frame and an overlay frame, and Front asks what a tap in the
 * middle of the screen would reach. Across the frames the last one opened wins, apart from the
 * popups, notices and loading screens that have tests of their own here.
 */
#include "engine/screens/WindowFrame.h"
#include "engine/ui/Button.h"
#include "engine/ui/Screen.h"
#include "engine/ui/ScreenTree.h"
#include "game/ui/SpecialExtensionUI.h"
#include "game/ui/panels/PanelM.h"
#include "game/ui/panels/UIPanel.h"
#include "game/ui/popups/ControllerPopup.h"
#include "tests/TestLayouts.h"
#include "tests/game/ui/ScreenRig.h"

using namespace engine;
using namespace game;

namespace {

struct FullWindow : WindowController<WindowProperties> {
    REFLECT_DERIVED(FullWindow, WindowScreen)
    void OnBackKey() override { UI_Close(); }
};

struct FullPanel : BasePanel {
    REFLECT_DERIVED(FullPanel, BasePanel)
};

class ScreenOrder : public testing::Test {
protected:
    ScreenOrder() {
        classes->Add<FullPanel>();
        layouts.Add("Panels/FullPanel", R"({"rect": "fill", "Button": {}, "FullPanel": {}})");
        for (const char* name : {"lobby", "shop", "mail", "settings"}) Add(menu, name);
        Add(overlay, "reward");
    }

    static void Add(WindowFrame& frame, const std::string& name) {
        SceneObject& object = UiRect::Create(name, frame.GetObject()).GetObject();
        // Fills the screen and can be pressed, so a tap in the middle reaches whichever window is
        // in front.
        object.rect->Fill();
        object.AddComponent<Button>();
        auto& window = object.AddComponent<FullWindow>();
        // Popups and plain windows are ordered differently within one frame, so the menu gets two
        // of each.
        window.isPopup = name == "mail" || name == "settings";
        frame.Register(name, window);
    }

    /// The name of the window, panel or popup that a tap in the middle would reach.
    std::string Front() {
        // Lets openings and closings end first, so that the hit is judged by the final order.
        rig.play.Run(0.5);
        SceneObject* hit = HitScreens(Screen::minSize / 2.0f);
        // The hit may be an object deep inside a window, so the nearest container above it gives
        // the name.
        auto* container = hit ? hit->GetInParents<AnimatedContainer>() : nullptr;
        return container ? container->Name() : "nothing";
    }

    // Must stay above menu and overlay: members are built in this order, and the overlay exists
    // once the rig has made it.
    ScreenRig rig;
    TestLayouts layouts;
    WindowFrame& menu = Screen::Create("Menu").GetObject().AddComponent<WindowFrame>();
    WindowFrame& overlay = OverlayUI::Instance()->UIFrame();
};

TEST_F(ScreenOrder, WhatOpensLastLiesInFrontAndHearsTheBackKey) {
    menu.Open("lobby");
    menu.Open("mail");
    PanelM::Open<FullPanel>(menu.GetObject().AddComponent<RootUIContainer>());
    EXPECT_EQ(Front(), "FullPanel");
    overlay.Open("reward");
    EXPECT_EQ(Front(), "reward");
    menu.Open("settings");
    EXPECT_EQ(Front(), "settings");
    menu.Open("shop");
    EXPECT_EQ(Front(), "shop");
    // The first press closes shop and uncovers settings, the second uncovers reward in the other
    // frame, the third FullPanel.
    for (const char* below : {"settings", "reward", "FullPanel"}) {
        rig.play.Key("back");
        EXPECT_EQ(Front(), below);
    }
}

TEST_F(ScreenOrder, APopupStaysOverALaterWindowOfItsOwnManager) {
    auto staying = std::make_shared<WindowProperties>();
    // Keeps mail on the screen while shop is open; otherwise there would be no order to compare.
    staying->hidesWhenCovered = false;
    menu.Open("mail", staying);
    menu.Open("shop");
    EXPECT_EQ(Front(), "mail");
}

TEST_F(ScreenOrder, NoticesAndLoadingScreensStayOverWhatOpensLater) {
    Popup& notice = ControllerPopup::ShowNotice("The orchard is closed");
    overlay.Open("reward");
    menu.Open("mail");
    EXPECT_EQ(Front(), notice.Name());
    // Gone before the second half, so that it can't lie over the loading screen.
    notice.Hide();
    SpecialExtensionUI::ShowApiLoadingScreen();
    menu.Open("settings");
    EXPECT_EQ(Front(), "ApiLoadingScreen");
}

} // namespace
