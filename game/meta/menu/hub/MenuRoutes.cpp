/*
 * Keeps the table of openers that run in place of opening a screen by name, and passes a request
 * on to the menu's manager once its opener has the record.
 */
#include "game/meta/menu/hub/MenuRoutes.h"

#include "game/meta/menu/hub/MainMenuUiManager.h"

namespace game {
namespace {

engine::Task<> OpenWithoutRecord(MenuRequest request) {
    request.Open(nullptr);
    co_return;
}

engine::Task<> IgnoreRequest(MenuRequest request) {
    co_return;
}

} // namespace

void MenuRequest::Open(std::shared_ptr<engine::WindowProperties> record) const {
    manager->OpenWindow(screen, std::move(record), !isPopup);
}

MenuRoutes::MenuRoutes() {
    AddWindow(UINameType::ListHeroWindow, OpenWithoutRecord);
    AddWindow(UINameType::ArenaWindow, IgnoreRequest); // the arena is a view, opened by its signal
}

// The pointer leads into the map, so adding other screens leaves it valid, while adding the same
// key replaces what it points to.
const MenuRoutes::Opener* MenuRoutes::Find(UINameType screen, bool isPopup) const {
    auto found = openers.find({screen, isPopup});
    return found == openers.end() ? nullptr : &found->second;
}

} // namespace game
