#include "game/meta/menu/hub/MainMenuUiManager.h"

#include "game/meta/menu/hub/MainMenuWindow.h"

namespace game {

void MainMenuUiManager::OpenMainMenuWindow(std::shared_ptr<MainMenuWindowProperties> properties) {
    OpenWindow(UINameType::MainMenuWindow, std::move(properties));
}

MainMenuWindow* MainMenuUiManager::GetMainmenuWindown() {
    return dynamic_cast<MainMenuWindow*>(GetWindow(UINameType::MainMenuWindow));
}

} // namespace game
