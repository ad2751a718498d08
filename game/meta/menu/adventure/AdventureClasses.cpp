/*
 * Registers the components of the adventure screens, routes `UINameType::AdventureWindow` to its
 * `Open`, and tells the tutorials how to find two buttons. The tutorial hooks are functions and
 * not stored buttons: each searches for the menu again whenever it is called. Registration can
 * therefore run before there is a menu, and a rebuilt menu needs no new hook.
 */
#include "engine/assets/Classes.h"
#include "engine/core/Scenes.h"
#include "game/hud/tutorials/TutorialScreens.h"
#include "game/meta/menu/adventure/AdventureDetailLayout1.h"
#include "game/meta/menu/adventure/AdventureDetailLayout2.h"
#include "game/meta/menu/adventure/AdventureWindow.h"
#include "game/meta/menu/hub/MainMenuUiManager.h"
#include "game/meta/menu/hub/MenuRoutes.h"

namespace game {

static void AddAdventureTutorialControls() {
    // A missing menu, window or button comes back as null, so whoever calls this hook has to be
    // ready for no button at all. The hook below keeps to the same rule.
    tutorialScreens->firstAdventureMode = []() -> engine::Button* {
        auto* menu = engine::FindFirst<MainMenuUiManager>();
        const AdventureWindow* list = menu ? menu->GetAdventureWindow() : nullptr;
        return list ? list->GetFirstButtonMode() : nullptr;
    };
    tutorialScreens->buttonChallenge = []() -> engine::Button* {
        auto* menu = engine::FindFirst<MainMenuUiManager>();
        const AdventureDetailLayout1* tower = menu ? menu->GetAdventureDetailLayout1() : nullptr;
        return tower ? tower->ButtonChallenge() : nullptr;
    };
}

void AddAdventureClasses(engine::Classes& classes) {
    classes.Add<AdventureModeSelectionItem>();
    classes.Add<AdventureWindow>();

    classes.Add<AdventureDetailFloorItem1>();
    classes.Add<AdventureDetailLayout1>();
    classes.Add<AdventureLayout1FloorDetail>();
    classes.Add<AdventureLayout1FloorScroller>();

    classes.Add<AdventureChallengeLeaderboard>();
    classes.Add<AdventureDetailLayout2>();
    classes.Add<AdventureFloorInfo2>();
    classes.Add<AdventureFloorItem2>();
    classes.Add<AdventureFloorScroller2>();
    classes.Add<ChallengeLeaderboardItem>();
    classes.Add<ChallengeLeaderboardScroller>();
    classes.Add<ConditionItem>();
    classes.Add<ConditionScroller>();
    classes.Add<RewardScroller>();

    menuRoutes->AddWindow(UINameType::AdventureWindow, AdventureWindow::Open);
    AddAdventureTutorialControls();
}

} // namespace game
