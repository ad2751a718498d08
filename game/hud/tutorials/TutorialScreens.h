#pragma once
#include "game/core/Hook.h"

namespace engine {
class Button;
class SceneObject;
class ScrollView;
} // namespace engine

namespace game {

/// The controls of the main menu that tutorials point at. Each screen fills its hooks in its class list; a hook gives
/// null while its screen isn't there. The lobby offers a tutorial only when all its hooks are filled.
///
/// A screen also offers the step that begins with it, such as `ActiveTut(E_Tutorial::Tutorial5, 2)`.
struct TutorialScreens {
    using ButtonHook = Hook<engine::Button*()>;

    ButtonHook buttonCampaign{"tutorialScreens->buttonCampaign"};
    ButtonHook buttonHeroes{"tutorialScreens->buttonHeroes"};
    ButtonHook buttonAdventure{"tutorialScreens->buttonAdventure"};

    // `Tutorial3`. The chapter window offers step 2.
    ButtonHook firstChapter{"tutorialScreens->firstChapter"};
    ButtonHook firstChapterPlay{"tutorialScreens->firstChapterPlay"};
    Hook<engine::ScrollView*()> chapterScroll{"tutorialScreens->chapterScroll"};

    // `Tutorial4`. The hero's information sheet offers step 2, and the inventory step 5, 200 ms after it has opened.
    Hook<engine::SceneObject*()> heroUpgradeTab{"tutorialScreens->heroUpgradeTab"}; // tabs need a `Button`
    Hook<engine::SceneObject*()> heroInventoryTab{"tutorialScreens->heroInventoryTab"};
    ButtonHook btnLevelUp{"tutorialScreens->btnLevelUp"};   // of the open upgrade sheet
    ButtonHook secondEquip{"tutorialScreens->secondEquip"}; // of the open inventory sheet

    // `Tutorial5`. The adventure window offers step 2, and a tower's floors step 3.
    ButtonHook firstAdventureMode{"tutorialScreens->firstAdventureMode"};
    ButtonHook buttonChallenge{"tutorialScreens->buttonChallenge"};
};

inline const Hooks<TutorialScreens> tutorialScreens;

} // namespace game
