#include "game/meta/menu/hub/MainMenuUiManager.h"

#include "engine/assets/Assets.h"
#include "game/meta/menu/hub/MainMenuWindow.h"

#include <algorithm>

namespace game {

void MainMenuUiManager::OpenMainMenuWindow(std::shared_ptr<MainMenuWindowProperties> properties) {
    OpenWindow(UINameType::MainMenuWindow, std::move(properties));
}

MainMenuWindow* MainMenuUiManager::GetMainmenuWindown() {
    return dynamic_cast<MainMenuWindow*>(GetWindow(UINameType::MainMenuWindow));
}

bool MainMenuUiManager::IsMissing(UINameType screen, bool isPopup) const {
    const auto& own = isPopup ? listResPopup : listResWindow;
    if (std::ranges::find(own, screen) == own.end()) return false;
    const std::string folder = isPopup ? "UI/Popups/" : "UI/Windows/";
    return !engine::Assets::Load<engine::WindowScreen>(folder + std::string(engine::EnumName(screen)));
}

} // namespace game
