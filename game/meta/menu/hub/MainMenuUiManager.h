#pragma once
#include "game/ui/windows/BaseUIManager.h"

namespace game {

class MainMenuWindow;
struct MainMenuWindowProperties;

/// The windows and popups of the main menu.
class MainMenuUiManager final : public BaseUIManager {
public:
    REFLECT_DERIVED(MainMenuUiManager, BaseUIManager)

    void OpenMainMenuWindow(std::shared_ptr<MainMenuWindowProperties> properties);
    /// For quests and tutorials, which lead to its entries. None before the lobby was made.
    MainMenuWindow* GetMainmenuWindown();
};

} // namespace game
