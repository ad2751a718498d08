#include "game/flow/LoadingResourceSceneController.h"

#include "engine/core/Cancel.h"
#include "engine/core/Log.h"
#include "engine/core/Loop.h"
#include "game/account/payments/InAppPurchaseInstance.h"
#include "game/account/services/DevelopObjectManager.h"
#include "game/account/services/RemoteConfigService.h"
#include "game/account/tracking/AttributionInstance.h"
#include "game/backend/core/APIManager.h"
#include "game/backend/core/Failures.h"
#include "game/content/ContentManager.h"
#include "game/core/AppVersion.h"
#include "game/core/events/APIEventManager.h"
#include "game/core/events/WindowEventData.h"
#include "game/flow/StartGame.h"
#include "game/sdk/KovexSDK.h"
#include "game/sdk/SdkGuildHelper.h"
#include "game/ui/panels/PanelM.h"
#include "game/ui/popups/ControllerPopup.h"
#include "game/ui/popups/ExtensionUIPopup.h"

using namespace engine;

namespace game {
namespace {

constexpr double lastLook = 300; // milliseconds in which the player sees that all is loaded
constexpr double patience = 60;  // seconds of game time, after which something will never be ready

void Post(EventID event, const auto& data) {
    APIEventManager::Dispatcher().PostEvent(event, data);
}

Task<> WaitFor(std::string what, std::function<bool()> isReady) {
    if (isReady()) co_return;
    Log::Info("The start waits for {}", what);
    const double end = Time::Now() + patience;
    co_await Until([&] { return isReady() || Time::Now() > end; });
    if (!isReady()) throw std::runtime_error(fmt::format("No answer from {}", what));
}

/// Fails where the operators' settings say nothing.
VersionEnvironment::Env ChooseEnvironment() {
    if (APIManager::Config().forceDev) return VersionEnvironment::Env::Dev;
    const auto model = RemoteConfigService::Get<RemoteConfigEnvironmentModel>();
    if (!model || !model->GetPlatform()) throw std::runtime_error("The remote configuration names no environment");
    const std::vector<std::string>& testers = model->GetPlatform()->alpha_test;
    const bool isAlphaTest = std::ranges::find(testers, appVersion->name) != testers.end();
    return isAlphaTest ? VersionEnvironment::Env::AlphaTest : VersionEnvironment::Env::Production;
}

void InitializeEnv() {
    try {
        APIManager::Config().Environment = ChooseEnvironment();
    } catch (const std::exception& failure) {
        Log::Error("INITIALIZE ENV FAILED{}", failure.what());
        throw std::runtime_error(fmt::format("INITIALIZE ENV FAILED\n{}", failure.what()));
    }
}

void ShowStartNotice() {
    if (startNotice->empty()) return;
    ExtensionUIPopup::SetPopupOverrideSorting(ControllerPopup::ShowConfirm(
        {.message = std::exchange(*startNotice, ""), .title = "Notice", .mustBeAnswered = true}));
}

Task<> InitializeIAP() {
    try {
        const auto products = RemoteConfigService::Get<RemoteConfigIapModel>();
        co_await InAppPurchaseInstance::Instance().Initialize(products->GetPlatform().value());
    } catch (const Cancelled&) {
        throw;
    } catch (const std::exception& failure) {
        Log::Error("The store can't be opened: {}", failure.what());
        throw std::runtime_error("THROW ERROR: InitializeIAP");
    }
}

} // namespace

void LoadingResourceSceneController::OnCreated() {
    APIEventManager::Dispatcher().RegisterListener(EventID::OpenWindow, this,
                                                   &LoadingResourceSceneController::OnOpenWindow);
}

void LoadingResourceSceneController::OnOpenWindow(const OpenWindowEventData& request) {
    if (request.windowType == UINameType::LoginWindow) return OpenLoginWindow();
    Log::Info("no handle for window: {}", EnumName(request.windowType));
}

void LoadingResourceSceneController::OpenLoginWindow() {
    loadingUIManager->OpenWindow(UINameType::LoginWindow);
}

Task<> LoadingResourceSceneController::LoadResources() {
    co_await NextFrame(); // the load of this scene still reports its 100 %
    co_await Reported(RunSteps(), [this](const std::exception& failure) {
        Log::Error("START LOADING RESOURCE SCENE EXEPTION: {}", failure.what());
        ShowRetryPopup(failure.what());
    });
}

Task<> LoadingResourceSceneController::RunSteps() {
    Post(EventID::ShowPanel, ShowPanelEventData{UINameType::LoadingProcessPanel});
    Post(EventID::LoadingProcessPanelSetNote, std::string("Checking for updates..."));
    co_await RemoteConfigService::FetchAsync();
    InitializeEnv();
    if (DevelopObjectManager::CheckForUpdate()) co_return; // the player can only leave for the store

    co_await KovexSDK::InitAsync();
    co_await AttributionInstance::Instance().Init();
    co_await WaitForDependenciesLoaded();
    Post(EventID::HidePanel, HidePanelEventData{UINameType::LoadingProcessPanel});
    OpenLoginWindow();
    ShowStartNotice();
}

Task<> LoadingResourceSceneController::WaitForDependenciesLoaded() {
    try {
        co_await LoadDependencies();
    } catch (const Cancelled&) {
        throw;
    } catch (const std::exception& failure) {
        throw std::runtime_error(fmt::format("INITIALIZE DEPENDENCIES ERROR\n{}", failure.what()));
    }
}

Task<> LoadingResourceSceneController::LoadDependencies() {
    PanelM::ClearAll();
    Post(EventID::LoadingProcessPanelSetNote, std::string("Initializing"));
    Post(EventID::LoadingProcessPanelUpdateValue, 0.0f);
    co_await SdkGuildHelper::Initialize();
    co_await WaitFor("the content", [] {
        const auto& content = ContentManager::Instance();
        return content && content->Initialized();
    });
    co_await InitializeIAP();
    Post(EventID::LoadingProcessPanelUpdateValue, 75.0f);
    userDataLoadManager->LoadSavedData();
    Post(EventID::LoadingProcessPanelUpdateValue, 100.0f);
    co_await DelayMs(lastLook);
    Post(EventID::CloseWindow, CloseWindowEventData{UINameType::SceneLoadingScreen});
}

void LoadingResourceSceneController::ShowRetryPopup(const std::string& message) {
    const bool mayRetry = retryCount < maxRetryCount;
    Popup& popup = ControllerPopup::ShowConfirm({.message = message,
                                                 .title = "Error",
                                                 .textConfirm = mayRetry ? "Retry" : "Quit",
                                                 .onConfirm = [self = Ref(this)] { self->Retry(); },
                                                 .mustBeAnswered = true});
    ExtensionUIPopup::SetPopupOverrideSorting(popup);
}

void LoadingResourceSceneController::Retry() {
    if (retryCount == maxRetryCount) return App::Current().Quit();
    retryCount++;
    Start(LoadResources());
}

} // namespace game
