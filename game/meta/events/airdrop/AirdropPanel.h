#pragma once
#include "engine/core/Task.h"
#include "engine/ui/Button.h"
#include "engine/ui/Toggle.h"
#include "game/backend/core/Failures.h"
#include "game/ui/popups/ExtensionApi.h"
#include "game/ui/views/UIWindow.h"
#include "game/widgets/kit/ListState.h"

#include <functional>
#include <vector>

namespace game {

/// Like `Shown`, with the error popup of the small API clients.
template <class T>
auto ShownAsApiError(engine::Task<T> task) {
    return Reported(std::move(task), [](const std::exception& failure) { ExtensionApi::ShowError(failure); });
}

/// Switches the first tab on, and calls `chosen` with its index and that of every tab that is switched on later.
void OpenTabs(engine::ToggleGroup& tabs, engine::Component& listener, std::function<void(int index)> chosen);

/// One tab of the airdrop's windows.
class AirdropPanel : public engine::Component {
public:
    engine::Ref<ListState> state; // over its list, if that comes from the server
    REFLECT(AirdropPanel, state)

    virtual engine::Task<> Fetch() = 0;
    /// Fetches and shows a failure. A panel without rows offers to try again.
    engine::Task<> Load();

    void OnCreated() override;

protected:
    void ShowFilled(bool isEmpty, std::string whyEmpty);

private:
    bool wasFilled = false;
};

/// Base of the airdrop's two views: each showing begins on the first tab, and each tab loads when it is chosen.
class AirdropTabWindow : public UIWindow {
public:
    engine::Ref<engine::ToggleGroup> toggleTabs;
    std::vector<engine::Ref<AirdropPanel>> panels; // one for each tab
    engine::Ref<engine::Button> btnBack;
    REFLECT_DERIVED(AirdropTabWindow, UIWindow, toggleTabs, panels, btnBack)

    void OnCreated() override;
    void OnShown() override;

protected:
    virtual void OnTabClick(int index);

private:
    int shownTab = 0;
};

} // namespace game
