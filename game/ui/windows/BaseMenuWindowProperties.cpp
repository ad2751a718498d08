/*
 * Fills in the header bar's settings for a main-menu window: title, all its buttons, and a back
 * action that shows the parent window.
 */
#include "game/ui/windows/BaseMenuWindowProperties.h"

#include "game/core/UINameType.h"
#include "game/ui/SpecialExtensionUI.h"

namespace game {

BaseMenuWindowProperties::BaseMenuWindowProperties(std::string title, UINameType parent) {
    HeaderBarWindowName = std::move(title);
    ShouldHeaderBarShowWindowName = ShouldHeaderBarShowButtonBack = true;
    ShouldHeaderBarShowCurrencyButtons = ShouldHeaderBarShowOptionButtons = true;
    // The parent is captured by value, because the action runs long after this constructor has
    // returned.
    OnBackAction = [parent] { SpecialExtensionUI::ShowAfWindow(parent); };
}

BaseMenuWindowProperties::BaseMenuWindowProperties(std::string title)
    : BaseMenuWindowProperties(std::move(title), UINameType::MainMenuWindow) {}

} // namespace game
