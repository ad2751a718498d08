#pragma once
#include "engine/screens/Signals.h"
#include "engine/tween/Tween.h"
#include "game/ui/windows/BaseUIManager.h"

namespace game {

/// Hides the windows of the main menu while a view other than the menu's own is shown.
class UIWindowAdapter final : public engine::SignalListener {
public:
    engine::Ref<BaseUIManager> uiManager; // the main menu's
    REFLECT_DERIVED(UIWindowAdapter, SignalListener, uiManager)

    void ConnectReceiver() override;
    void DisconnectReceiver() override;
    void ProcessSignal(const engine::Signal& signal) override;

    /// In the next frame at the earliest. The latest call counts.
    void SetUIFrameVisible(bool isVisible, float delay = 0);

private:
    engine::Tween pending;
};

} // namespace game
