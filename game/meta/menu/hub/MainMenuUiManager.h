#pragma once
#include "game/ui/windows/BaseUIManager.h"

namespace game {

class AdventureDetailLayout1;
class AdventureWindow;
class ChapterSelectionWindow;
class HeroSelectionWindow;
class MainMenuWindow;
struct MainMenuWindowProperties;

/// The windows and popups of the main menu.
class MainMenuUiManager final : public BaseUIManager {
public:
    REFLECT_DERIVED(MainMenuUiManager, BaseUIManager)

    void OpenMainMenuWindow(std::shared_ptr<MainMenuWindowProperties> properties);

    // For quests and tutorials. None before the window was made; afterwards also while it is hidden.
    MainMenuWindow* GetMainMenuWindow();
    HeroSelectionWindow* GetHeroSelectionWindow();
    ChapterSelectionWindow* GetChapterSelectionWindow();
    AdventureWindow* GetAdventureWindow();
    AdventureDetailLayout1* GetAdventureDetailLayout1();
};

} // namespace game
