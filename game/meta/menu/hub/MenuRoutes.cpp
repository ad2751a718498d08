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
    using enum UINameType;
    for (UINameType window :
         {AdventureWindow, ChapterSelectionWindow, Day7PackPanel, EquipPackPanel, GoldPackPanel, GuildWindow,
          HeroSelectionWindow, InventoryWindow, MonsterDefeatWindow, ShopRazerWindow, ShopWindow, WorldBossWindow}) {
        AddWindow(window, nullptr);
    }
    for (UINameType popup :
         {AdBuffPopup, DailyLoginPopup, LuckySpinsWindow, MailBoxPopup, QuestWindow, SpecialOfferWindow}) {
        AddPopup(popup, nullptr);
    }
    AddWindow(ListHeroWindow, OpenWithoutRecord);
    AddWindow(ArenaWindow, IgnoreRequest); // the arena is a view, opened by its signal
}

const MenuRoutes::Opener* MenuRoutes::Find(UINameType screen, bool isPopup) const {
    auto found = openers.find({screen, isPopup});
    return found == openers.end() ? nullptr : &found->second;
}

std::vector<UINameType> MenuRoutes::ScreensWithEmptyOpener() const {
    std::vector<UINameType> screens;
    for (const auto& [key, opener] : openers) {
        if (!opener) screens.push_back(key.first);
    }
    return screens;
}

} // namespace game
