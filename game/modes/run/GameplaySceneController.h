#pragma once
#include "engine/core/Component.h"
#include "engine/core/Task.h"
#include "engine/data/Reflect.h"

namespace game {

class BaseUIManager;
class CampaignGameController;
struct CloseWindowEventData;
struct HidePanelEventData;
struct OpenWindowEventData;
struct ShowPanelEventData;

/// Starts the mode controller of a battle scene once the scene's services exist, and from its creation on routes the
/// requests for the battle's windows and for a pause.
class GameplaySceneController : public engine::Component {
public:
    engine::Ref<BaseUIManager> uIManager;
    engine::Ref<CampaignGameController> gameController;
    REFLECT(GameplaySceneController, uIManager, gameController)

    void OnCreated() override;
    void OnStarted() override;

private:
    engine::Task<> StartRun();
    void OnOpenWindow(const OpenWindowEventData& request);
    void OpenPauseWindow();
    void OnCloseWindow(const CloseWindowEventData& request);
    void OnShowPanel(const ShowPanelEventData& request);
    void OnHidePanel(const HidePanelEventData& request);
    void OnPauseGame();
    void OnUnpauseGame();
};

} // namespace game
