#include "engine/screens/ScreenController.h"

#include "engine/screens/WindowFrame.h"

namespace engine {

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
