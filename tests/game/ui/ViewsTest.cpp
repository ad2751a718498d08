/*
 * Checks that what comes to the front takes the place of what was there. In the first test view
 * signals reach UIWindowAdapter, which switches the windows of its manager on and off. In the
 * second a window opened over the lobby hides it until the back key is pressed.
 */
#include "engine/core/Scenes.h"
#include "engine/draw/Canvas.h"
#include "engine/screens/View.h"
#include "engine/ui/Screen.h"
#include "engine/ui/UiRect.h"
#include "game/ui/SpecialExtensionUI.h"
#include "game/ui/views/UIWindowAdapter.h"
#include "tests/game/meta/LobbyRig.h"
#include "tests/game/ui/ScreenRig.h"

using namespace game;

TEST(Views, HideTheWindowsOfTheMainMenu) {
    ScreenRig rig;
    auto& canvas = engine::Screen::Create("Canvas").GetObject();
    auto& manager = canvas.AddComponent<LoadingUIManager>();
    canvas.AddComponent<UIWindowAdapter>().uiManager = &manager;
    auto shows = [&](std::vector<engine::ViewSignal> changes) {
        // The signals are posted together before time passes, so a list is judged by its outcome.
        for (const auto& change : changes) engine::View::Changes().Post({.value = change});
        rig.play.Run(0.1);
        return manager.UIFrame().Windows().IsActive();
    };
    const engine::ViewSignal arena{.name = "ArenaWindow"};
    const engine::ViewSignal menu{.name = "MainMenu"};
    EXPECT_FALSE(shows({arena}));
    // Hiding the arena is not enough; the windows return when the main menu is shown.
    EXPECT_FALSE(shows({{.name = "ArenaWindow", .kind = engine::ViewSignal::Kind::Hide}}));
    EXPECT_TRUE(shows({menu}));
    EXPECT_TRUE(shows({arena, menu}));
}

TEST(Views, TakeThePlaceOfTheLobbyUntilThePlayerGoesBack) {
    LobbyRig rig;
    rig.EnterLobby();
    SpecialExtensionUI::ShowWindow(WindowSignal::Arena);
    rig.play.Run(0.1);
    // The battle button serves as the sign that the lobby is on the screen.
    rig.play.Hides("btnBattle");
    rig.play.Key("back");
    rig.play.Run(0.1);
    rig.play.Shows("btnBattle");
}
