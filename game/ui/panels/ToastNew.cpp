/*
 * Shows one toast at a time: `Show` turns off the one before, opens one in the top container and
 * sets a timer that turns it off.
 */
#include "game/ui/panels/ToastNew.h"

#include "engine/core/Log.h"
#include "engine/ui/Text.h"
#include "game/ui/panels/PanelM.h"

namespace game {

void ToastNew::Show(const std::string& message, float delayTime) {
    if (auto* before = PanelM::GetPanel<ToastNew>()) before->TurnOff();
    auto* toast = PanelM::OpenOnTop<ToastNew>();
    if (!toast) return;
    toast->txtMessage->text = message;
    engine::Log::Info("Toast:{}", message);
    toast->_coolDown = engine::CallAfter(*toast, delayTime, [toast] { toast->TurnOff(); });
}

void ToastNew::TurnOff() {
    // A toast that closes early can be reused for the next message, and its old timer would then
    // cut that one short.
    _coolDown.Kill();
    BasePanel::TurnOff();
}

} // namespace game
