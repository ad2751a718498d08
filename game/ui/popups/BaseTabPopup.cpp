#include "game/ui/popups/BaseTabPopup.h"

#include "game/backend/core/Failures.h"
#include "game/ui/popups/ExtensionApi.h"

using namespace engine;

namespace game {

void BaseTabPopup::OnStarted() {
    std::vector<Toggle*> toggles = toggleTabs->Toggles();
    for (Toggle* toggle : toggles) {
        toggle->onValueChanged.Add(this, [this, toggle](bool isOn) {
            if (isOn) OnTabClick(*toggle);
        });
    }
    if (toggles.empty()) return;
    toggles.front()->SetOnSilently(false); // so that turning it on counts as a change
    toggles.front()->SetOn(true);
}

void BaseTabPopup::OnTabClick(Toggle& toggle) {
    std::vector<Toggle*> toggles = toggleTabs->Toggles();
    std::size_t index = std::ranges::find(toggles, &toggle) - toggles.begin();
    if (index >= panels.size() || !panels[index]) return;
    shown = panels[index];
    Start(Load(*shown));
}

// NOLINTNEXTLINE(*-coroutine-parameters): the panel is only used before the first wait
Task<> BaseTabPopup::Load(BaseFetchPanel& panel) {
    co_await Reported(panel.Fetch(), [](const std::exception& failure) { ExtensionApi::ShowError(failure); });
}

} // namespace game
