#include "game/ui/windows/OpenWindowButton.h"

#include "engine/ui/Button.h"
#include "game/ui/SpecialExtensionUI.h"

namespace game {

void OpenWindowButton::OnStarted() {
    auto* button = GetComponent<engine::Button>();
    if (!button) return;
    button->onClick.Add(
        this, [this] { isPopup ? SpecialExtensionUI::ShowAfPopup(window) : SpecialExtensionUI::ShowAfWindow(window); });
}

} // namespace game
