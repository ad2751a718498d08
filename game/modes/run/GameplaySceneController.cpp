#include "game/modes/run/GameplaySceneController.h"

#include "engine/core/Loop.h"
#include "game/backend/core/APIManager.h"
#include "game/backend/models/HeroModels.h"
#include "game/combat/core/equipment/PlayerHero.h"
#include "game/content/ContentManager.h"
#include "game/core/events/APIEventManager.h"
#include "game/core/events/WindowEventData.h"
#include "game/hud/BattleWindowProperties.h"
#include "game/hud/tutorials/TutorialSystem.h"
#include "game/modes/campaign/CampaignGameController.h"
#include "game/modes/run/LocalInputHandler.h"
#include "game/presentation/camera/CameraController.h"
#include "game/session/APIData.h"
#include "game/session/DungeonGameViewModel.h"
#include "game/session/HeroModelHelper.h"
#include "game/ui/windows/BaseUIManager.h"
#include "game/world/map/MapController.h"

using namespace engine;

namespace game {
namespace {

bool AreServicesReady() {
    const Ref<ContentManager>& content = ContentManager::Instance();
    return CameraController::TryInstance() && GameSpawnManager::Instance() && GameController::Instance() &&
           LocalInputHandler::Instance() && MapController::Instance() && content && content->Initialized();
}

/// The selected hero, or during the battle tutorial the one who stands in.
int HeroOfRun() {
    const auto selected = PlayerHero::Selected();
    const bool playsOwn = TutorialSystem::Instance().IsCompleteTut(E_Tutorial::Tutorial2);
    return playsOwn && selected ? selected->ingame_id : HeroModelHelper::tutorialHero;
}

void PostUnpause() {
    APIEventManager::Dispatcher().PostEvent(EventID::UnpauseGame);
}

} // namespace

void GameplaySceneController::OnCreated() {
    EventDispatcher& bus = APIEventManager::Dispatcher();
    bus.RegisterListener(EventID::OpenWindow, this, &GameplaySceneController::OnOpenWindow);
    bus.RegisterListener(EventID::CloseWindow, this, &GameplaySceneController::OnCloseWindow);
    bus.RegisterListener(EventID::ShowPanel, this, &GameplaySceneController::OnShowPanel);
    bus.RegisterListener(EventID::HidePanel, this, &GameplaySceneController::OnHidePanel);
    bus.RegisterListener(EventID::PauseGame, this, &GameplaySceneController::OnPauseGame);
    bus.RegisterListener(EventID::UnpauseGame, this, &GameplaySceneController::OnUnpauseGame);
}

void GameplaySceneController::OnStarted() {
    Start(StartRun());
}

Task<> GameplaySceneController::StartRun() {
    co_await Until(AreServicesReady);
    gameController->characterSessionState->characterIdVariable->SetValue(HeroOfRun());
    gameController->BeforeInitial();
}

void GameplaySceneController::OnOpenWindow(const OpenWindowEventData& request) {
    if (request.windowType == UINameType::PauseGameWindow) return OpenPauseWindow();
    uIManager->OpenWindow(request.windowType, request.properties, !request.isPopup);
}

void GameplaySceneController::OpenPauseWindow() {
    auto pause = std::make_shared<GamePauseWindowProperties>();
    pause->collectedBuffs = gameController->dungeonPlayerSession->CollectedBuffs();
    pause->dungeonRewards =
        APIManager::Data().GameViewModel->GetAllDungeonReward(gameController->dungeonSessionState->DungeonID());
    pause->continueCallback = PostUnpause;
    pause->exitCallback = [controller = gameController] {
        PostUnpause();
        if (controller) controller->ForceExit();
    };
    uIManager->OpenWindow(UINameType::PauseGameWindow, pause);
}

void GameplaySceneController::OnCloseWindow(const CloseWindowEventData& request) {
    uIManager->CloseWindow(request.windowType);
}

void GameplaySceneController::OnShowPanel(const ShowPanelEventData& request) {
    uIManager->ShowPanel(request.panelType, request.properties);
}

void GameplaySceneController::OnHidePanel(const HidePanelEventData& request) {
    uIManager->HidePanel(request.panelType);
}

void GameplaySceneController::OnPauseGame() {
    gameController->Pause();
}

void GameplaySceneController::OnUnpauseGame() {
    gameController->UnPause();
}

} // namespace game
