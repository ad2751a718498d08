#include "game/meta/menu/hub/MainMenuUiManager.h"

#include "game/meta/heroes/screens/HeroSelectionWindow.h"
#include "game/meta/menu/adventure/AdventureDetailLayout1.h"
#include "game/meta/menu/adventure/AdventureWindow.h"
#include "game/meta/menu/chapters/ChapterSelectionWindow.h"
#include "game/meta/menu/hub/MainMenuWindow.h"

namespace game {

void MainMenuUiManager::OpenMainMenuWindow(std::shared_ptr<MainMenuWindowProperties> properties) {
    OpenWindow(UINameType::MainMenuWindow, std::move(properties));
}

MainMenuWindow* MainMenuUiManager::GetMainMenuWindow() {
    return dynamic_cast<MainMenuWindow*>(GetWindow(UINameType::MainMenuWindow));
}

HeroSelectionWindow* MainMenuUiManager::GetHeroSelectionWindow() {
    return dynamic_cast<HeroSelectionWindow*>(GetWindow(UINameType::HeroSelectionWindow));
}

ChapterSelectionWindow* MainMenuUiManager::GetChapterSelectionWindow() {
    return dynamic_cast<ChapterSelectionWindow*>(GetWindow(UINameType::ChapterSelectionWindow));
}

AdventureWindow* MainMenuUiManager::GetAdventureWindow() {
    return dynamic_cast<AdventureWindow*>(GetWindow(UINameType::AdventureWindow));
}

AdventureDetailLayout1* MainMenuUiManager::GetAdventureDetailLayout1() {
    return dynamic_cast<AdventureDetailLayout1*>(GetWindow(UINameType::AdventureDetailLayout1));
}

} // namespace game
