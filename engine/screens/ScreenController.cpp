#include "engine/screens/ScreenController.h"

#include "engine/data/Letters.h"
#include "engine/screens/WindowFrame.h"
#include "engine/ui/Button.h"

namespace engine {

static bool IsBackButton(const Button* button) {
    std::string name = ReplaceAll(ReplaceAll(ToLower(button->Name()), "button", ""), "btn", "");
    std::erase(name, '_');
    return name == "close" || name == "back" || name == "exit";
}

bool ScreenController::ClickBackButton() {
    const std::vector<Button*> buttons = GetAllInChildren<Button>();
    auto found = std::find_if(buttons.rbegin(), buttons.rend(), IsBackButton);
    if (found == buttons.rend()) return false;
    (*found)->Click();
    return true;
}

void ScreenController::RunPropertiesHook() {
    hookIsDue = !GetObject().IsActive();
    if (!hookIsDue) Call("OnPropertiesSet", [this](auto&) { OnPropertiesSet(); });
}

void ScreenController::OnShowing() {
    if (hookIsDue) RunPropertiesHook();
}

void WindowScreen::UI_Close() {
    if (layer) layer->Close(*this);
}

void WindowScreen::OnDestroyed() {
    ScreenController::OnDestroyed();
    if (layer) layer->Forget(*this);
}

bool WindowScreen::Says(std::optional<bool> WindowProperties::* wish, bool usual) const {
    return (static_cast<const WindowProperties&>(*AnyProperties()).*wish).value_or(usual);
}

} // namespace engine
