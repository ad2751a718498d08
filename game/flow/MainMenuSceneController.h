#pragma once
#include "engine/core/Task.h"
#include "engine/data/Reflect.h"
#include "game/meta/menu/hub/MainMenuUiManager.h"
#include "game/meta/menu/hub/MenuRoutes.h"

namespace game {

struct CloseWindowEventData;
struct OpenWindowEventData;
struct PlayGameEventData;
struct ShowPanelEventData;

/// Runs the main menu: opens its first window, serves all requests for windows, and leads into battles.
class MainMenuSceneController final : public engine::Component {
public:
    engine::Ref<MainMenuUiManager> mainMenuUiManager;
    REFLECT(MainMenuSceneController, mainMenuUiManager)

    // For controls of the scene
    static void OpenSettingWindow();
    void OpenUserProfile(std::shared_ptr<engine::WindowProperties> properties);

    void OnCreated() override;
    engine::Task<> Begin();
    void OnStarted() override { Start(Begin()); }

private:
    void OnOpenWindow(const OpenWindowEventData& request);
    void OnCloseWindow(const CloseWindowEventData& request);
    void OnShowPanel(const ShowPanelEventData& request);
    void OnPlayGame(const PlayGameEventData& request);
    void OpenHeroSelectionFromGamePlay();

    void Starting();
    engine::Task<> ContinueAboveLobby(std::function<void()> open);
    void ShowHeaderBar();

    /// Runs the screen's opener from `menuRoutes`, or opens the screen by name.
    void Route(MenuRequest request);

    engine::Task<> OpenMainMenuWindow();
    engine::Task<> FetchForLobby();
    engine::Task<> CheckOperators();
};

} // namespace game
