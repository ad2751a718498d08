#pragma once
#include "engine/core/Component.h"
#include "engine/core/Task.h"
#include "engine/data/Reflect.h"
#include "game/player/UserDataLoadManager.h"
#include "game/ui/windows/BaseUIManager.h"

#include <string>

namespace game {

struct OpenWindowEventData;

/// Makes the game ready to log in, whenever the player comes to the start: from the splash, after a logout, or when
/// another device has taken over. Whatever fails, the player may try again.
class LoadingResourceSceneController final : public engine::Component {
public:
    engine::Ref<LoadingUIManager> loadingUIManager;
    engine::Ref<UserDataLoadManager> userDataLoadManager;
    int maxRetryCount = 3;
    REFLECT(LoadingResourceSceneController, loadingUIManager, userDataLoadManager, maxRetryCount)

    void OnCreated() override;
    void OnStarted() override { Start(LoadResources()); }

private:
    void OnOpenWindow(const OpenWindowEventData& request);
    void OpenLoginWindow();

    engine::Task<> LoadResources();
    engine::Task<> RunSteps();
    engine::Task<> WaitForDependenciesLoaded();
    engine::Task<> LoadDependencies();
    void ShowRetryPopup(const std::string& message);
    void Retry();

    int retryCount = 0;
};

} // namespace game
