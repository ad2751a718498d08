#include "game/ui/views/UIWindowAdapter.h"

#include "engine/screens/View.h"
#include "game/ui/UIId.h"

using namespace engine;

namespace game {

void UIWindowAdapter::ConnectReceiver() {
    View::Changes().Add(this, &UIWindowAdapter::ProcessSignal);
}

void UIWindowAdapter::DisconnectReceiver() {
    View::Changes().Remove(this, &UIWindowAdapter::ProcessSignal);
}

void UIWindowAdapter::ProcessSignal(const Signal& signal) {
    const auto* change = std::any_cast<ViewSignal>(&signal.value);
    if (!change || change->kind != ViewSignal::Kind::Show) return;
    SetUIFrameVisible(change->name == EnumName(UIId::UIViewName::MainMenu));
}

void UIWindowAdapter::SetUIFrameVisible(bool isVisible, float delay) {
    pending.Kill();
    // Never at once: the window whose button opened the view is still at work.
    pending = CallAfter(*this, delay, [this, isVisible] {
        if (uiManager) uiManager->UIFrame().Windows().GetObject().SetActive(isVisible);
    });
}

} // namespace game
