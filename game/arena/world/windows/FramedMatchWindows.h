#pragma once
#include "engine/screens/WindowFrame.h"
#include "game/arena/core/ArenaEvents.h"
#include "game/arena/session/match/MatchWindowData.h"
#include "game/arena/world/windows/ActionPhaseHud.h"
#include "game/arena/world/windows/IntroPanels.h"
#include "game/arena/world/windows/MatchResultPanel.h"

// The three windows of a match in a frame of their own, which opens them on `OpenWindow`. A scene holds these or the
// views of MatchViews.h: with both, every touch would be sent twice.

namespace arena {

/// Registers the children of its four holders under their names.
class PvpGameplayUIManager final : public engine::Component {
public:
    engine::Ref<engine::WindowFrame> uiFrame; // none: the one on its own object
    engine::Ref<engine::SceneObject> windowLayerHolder, panelLayerHolder;
    engine::Ref<engine::SceneObject> priorityWindowLayerHolder, priorityPanelLayerHolder;
    REFLECT(PvpGameplayUIManager, uiFrame, windowLayerHolder, panelLayerHolder, priorityWindowLayerHolder,
            priorityPanelLayerHolder)

    void Initialize();
    bool IsInitialized() const { return isInitialized; }
    void OpenWindow(const std::string& windowName, std::shared_ptr<engine::WindowProperties> properties);
    void CloseWindow(const std::string& windowName) { uiFrame->Close(windowName); }

    void OnCreated() override;

private:
    template <class Screen>
    void RegisterAll(const std::vector<engine::SceneObject*>& objects);
    void OnOpenWindow(const OpenWindowEventData& event) { OpenWindow(event.windowName, event.properties); }
    void OnCloseWindow(const CloseWindowEventData& event) { CloseWindow(event.windowName); }

    bool isInitialized = false;
};

class StartGameWindow final : public engine::WindowController<StartGameWindowProperties> {
public:
    engine::Ref<StartGameUserInfos> userInfosPanel;
    REFLECT_DERIVED(StartGameWindow, WindowScreen, userInfosPanel)

    void OnPropertiesSet() override { userInfosPanel->SetData(Properties().remainCountdown, Properties()); }
};

/// Also hears the match while it is hidden.
class ActionPhaseWindow final : public engine::WindowController<ActionPhaseWindowProperties> {
public:
    engine::Ref<ActionPhaseHud> hud;
    REFLECT_DERIVED(ActionPhaseWindow, WindowScreen, hud)

    void AddListeners() override;
    void OnPropertiesSet() override { hud->Apply(Properties()); }
};

class EndGameWindow final : public engine::WindowController<EndGameWindowProperties> {
public:
    engine::Ref<MatchResultPanel> result;
    REFLECT_DERIVED(EndGameWindow, WindowScreen, result)

    void OnPropertiesSet() override { result->Show(Properties()); }
};

} // namespace arena
